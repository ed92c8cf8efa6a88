#include "Kernel.h"
#include "doors/Slots.h"
#include "records/GameType.h"
#include "slots/AutoSpinSelectorView.h"
#include "slots/BangupOdometerLabel.h"
#include "slots/PlaySlotsCommand.h"
#include "slots/SlotsBankCommands.h"
#include "slots/SlotsPaytableView.h"
#include "slots/SlotsSplashView.h"
#include "slots/ZAZSlotsService.h"
#include "slots/company/ChatCorner.h"
#include "slots/company/GiftOffers.h"
#include "slots/company/Intermissions.h"
#include "slots/company/Seats.h"
#include "slots/family/FamilyPaytable.h"
#include "slots/machine/JackpotBanner.h"
#include "slots/machine/MachinePart.h"
#include "slots/template/SlotsTemplateMediator.h"

namespace features {

void installSlots(Kernel& k)
{
    using namespace service;
    using namespace dataModel;
    k.classes.add<slots::SlotMachinePlayer, slots::SlotsBankData>();
    k.classes.add<action::SlotsSitAction, action::SlotsLeaveAction, action::SpinAction>();

    k.injector.singleton<ZAZSlotsService>();
    k.injector.bind<ISlotsService, ZAZSlotsService>();
    k.injector.singleton<model::SlotsBankModel>();
    k.injector.bind<model::ISlotsBankModel, model::SlotsBankModel>();
    k.injector.bind<model::ITournamentGame, model::SlotsBankModel>(enums::GameType::SLOTS);
    for (const std::string& game : {enums::GameType::SLOTS, enums::GameType::MAPSLOTS}) {
        k.injector.bind<ILeavableGame, ZAZSlotsService>(game);
        k.injector.bind<model::BaseGameModel, model::SlotsBankModel>(game);
    }
    k.injector.singleton<signals::BetableSlotsBetResponseSignal>();
    k.injector.singleton<signals::SlotsBetFailure>();

    for (const char* signal : {"SlotsThemeEnteredSignal", "StartProcessingActions", "StopProcessingActions", "SlotsBetSpinSignal",
             "SlotsBetSpinWinSignal", "SlotsBetSpinBigWinSignal", "SlotsBetSpinLossSignal", "SlotsFreeSpinsSpinSignal",
             "UpdateImpulseBuyCommandSignal", "RefreshSocialSpins", "DisplayBonusGameStartTransitionSignal",
             "DisplayBonusGameSignal", "DisplayBonusGameEndTransitionSignal", "HideBonusGameTransitionSignal",
             "HideBonusGameSignal", "RemoveBonusGameSignal", "TournamentStartedSignal", "TournamentEndedSignal",
             "DisableSpinSignal", "EnableSpinSignal", "SlotMachineChosenSignal"})
        k.injector.singleton<BaseSignal>(signal);

    k.injector.value(view::MakeSlotMachineView([](const spec::SlotMachineSpec& machine, bool skipSplash) -> Ref<view::BaseView> {
        return make<view::SlotsTemplateView>(machine, skipSplash);
    }),
        view::SlotsTemplateView::NAME);
    k.mediators.map<view::SlotsTemplateView, mediator::SlotsTemplateMediator>();
    k.injector.singleton<mediator::MachineParts>();
    mediator::addMachinePart<mediator::Seats>(k.injector);
    mediator::addMachinePart<mediator::ChatCorner>(k.injector);
    mediator::addMachinePart<mediator::GiftOffers>(k.injector);
    mediator::addMachinePart<mediator::Intermissions>(k.injector);
    mediator::addMachinePart<mediator::JackpotBanner>(k.injector);
    k.classes.add<ui::controls::BangupOdometerLabel, ui::controls::BangupSoundGroup>();
    installAutoSpins(k);
    installPaytables(k);
    k.mediators.map<view::FamilyPaytableView, mediator::FamilyPaytableViewMediator>();

    k.injector.singleton<command::MachineVersions>();
    k.mediators.map<view::SlotsSplashView, mediator::SlotsSplashViewMediator>();
    k.commands.map<signals::command::PlaySlotsCommandSignal, command::PlaySlotsCommand>("PlaySlotsCommandSignal");
    k.commands.map<signals::command::SlotsSitWithFriendCommandSignal, command::SlotsSitWithFriendCommand>(
        "SlotsSitWithFriendCommandSignal");
    using GetSlotsBankCommand = CallCommand<&service::ISlotsService::getSlotsBank>;
    k.commands.map<BaseSignal, GetSlotsBankCommand>("GetSlotsBankCommandSignal");
    using namespace command::action;
    k.commands.map<signals::ActionCommandSignal, SlotsSitActionCommand>("SlotsSitAction");
    k.commands.map<signals::ActionCommandSignal, SlotsLeaveActionCommand>("SlotsLeaveAction");
    k.commands.map<signals::ActionCommandSignal, SpinActionCommand>("SpinAction");
}

}
