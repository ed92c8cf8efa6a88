#include "Kernel.h"
#include "blackjack/Scenarios.h"
#include "blackjack/TableActions.h"
#include "blackjack/TableModel.h"
#include "blackjack/TableService.h"
#include "blackjack/TableSettings.h"
#include "blackjack/TableViewMediator.h"
#include "blackjack/Tutorial.h"
#include "blackjack/table/TableSeats.h"
#include "doors/ResponsibleGaming.h"
#include "kit/Button.h"
#include "records/GameType.h"
#include "records/TableSpec.h"
#include "ui/controls/LocLabel.h"
#include "view/offerDialog.h"

namespace {

// Welcomes new players. Closes together with the tutorial's arrow.
class TutorialWelcomeDialogMediator : public mediator::BaseDialog2ViewMediator {
    void viewLoaded() override
    {
        if (!_table->tableSpec())
            closeDialog();
        else if (auto* subtitle = getLocLabel("subtitle"))
            subtitle->setText("{UI.tutorialWelcomeDialogViewLayout_2}");
        listen(_tutorial->onHideTutorialArrowSignal, &TutorialWelcomeDialogMediator::closeDialog);
    }
    void registerListeners() override
    {
        addButtonListeners("okButton", [this] { onCloseClick(); });
    }

    Inject<model::TableModel> _table;
    Inject<model::TutorialModel> _tutorial;
};

}

namespace features {

void installPlayerCommands(Kernel&);
void installSeatCommands(Kernel&);
void installTableActions(Kernel&);
void installTableDrinks(Kernel&);

void installBlackjack(Kernel& k)
{
    using namespace dataModel;
    using namespace dataModel::action;
    k.classes.add<spec::TableSpec, spec::Scenario, spec::HandScenario>();
    k.classes.add<TableData, SeatData, HandData, TwistCardData>();
    k.classes.add<SitAction, LeaveAction, ChipsAddedAction, TipDealerAction, WaitingForBets, BetAction, FinishedBettingAction,
        SitOutAction, ShuffleAction, DealAction, HitAction, RevealCardAction, DealerCheckCardAction, DealerBlackjackAction,
        DealerDoneAction, OfferInsuranceAction, InsuranceAction, ResolveInsuranceAction, ReadyToPlayAction, ItsYourTurnAction,
        StandAction, DoubleDownAction, SplitAction, SurrenderAction, BustAction, EndOfHandAction, WinAction, BlackjackAction,
        PushAction, LoseAction, EndOfRoundAction, HandAction>();
    k.classes.add<settings::CardSettingsData, settings::CardAnimationSettings, settings::ChipSettingsData,
        settings::DrinkSettingsData, settings::FlyUpMessageSettingsData, settings::TableViewData, ui::controls::DrinkImage>();

    using enums::GameType;
    k.injector.singleton<model::TableModel>();
    k.injector.bind<model::ITableModel, model::TableModel>();
    k.injector.bind<model::ITournamentGame, model::TableModel>(GameType::BLACKJACK);
    k.injector.bind<model::BaseGameModel, model::TableModel>(GameType::BLACKJACK);
    k.injector.singleton<model::TableCues>();
    k.injector.singleton<signals::HideTimeRemainingSignal>();
    k.injector.singleton<signals::DisplayActionMessageSignal>();
    k.injector.singleton<signals::HideHandIndicatorSignal>();
    k.injector.singleton<signals::DealerCheckCardSignal>();
    k.injector.singleton<signals::WinChipsSignal>();
    k.injector.singleton<signals::LoseChipsSignal>();
    k.injector.singleton<signals::PushSignal>();
    k.injector.singleton<signals::HandLostSignal>();
    k.injector.singleton<signals::ResolveInsuranceSignal>();
    k.injector.singleton<signals::CardShownSignal>();
    k.injector.singleton<signals::ClearSeatSignal>();
    k.injector.singleton<signals::TableServiceResponseSignal>();
    k.injector.singleton<model::TutorialModel>();
    k.injector.singleton<service::TableService>();
    k.injector.bind<service::ITableService, service::TableService>();
    k.injector.bind<service::ILeavableGame, service::TableService>(GameType::BLACKJACK);
    k.injector.singleton<signals::ResponsibleGamingDisplaySignal>();
    for (const char* signal :
        {"ResetTableCommandSignal", "CustomBetSignal", "BAMSignal", "TournamentRoundsRemainingSignal",
            "TournamentCountdownSignal", "TournamentStartedSignal", "TournamentStartingCountdownSignal", "SaveSettingsSignal",
            "UpdateImpulseBuyCommandSignal", "DisplayGiftShopDialogViewSignal", "StartProcessingActions", "StopProcessingActions",
            "LoadPlayerSignal", "LeaveTableCommandSignal", "DisplayLobbySignal", "ShowHandIndicatorSignal",
            "ResetTableCompleteSignal", "TableViewLoadedSignal", "TableViewRemovedSignal", "TableTwoFingerTapSignal",
            "TableTwoFingerSwipeSignal", "TableZoomGestureSignal", "SeatViewRemovedSignal", "BotAllowedResultSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.mediators.map<view::TableView, mediator::TableViewMediator>();
    view::offerDialog<TutorialWelcomeDialogMediator>(
        k, "TutorialWelcomeDialogView", "tutorialWelcomeDialogViewLayout.json", {.showsActivity = false});

    installPlayerCommands(k);
    installSeatCommands(k);
    installTableActions(k);
    installTableDrinks(k);
}

}
