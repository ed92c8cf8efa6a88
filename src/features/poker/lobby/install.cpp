#include "Kernel.h"
#include "animations/AnimationUtil.h"
#include "core/StringUtil.h"
#include "kit/TextInput.h"
#include "poker/lobby/CashTables.h"
#include "poker/lobby/ChatPanels.h"
#include "poker/lobby/PlayerProfileDisplay.h"
#include "poker/lobby/PokerLobby.h"
#include "poker/lobby/Tournaments.h"
#include "records/PublishFeedData.h"
#include "view/offerDialog.h"

namespace {

// Lets the player share a tournament's result with friends.
class PokerShareDialogMediator : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        addButtonListeners("shareOnFacebook", &PokerShareDialogMediator::share);
        for (const char* button : {"okFeedCloseButton", "dismissFeedButton", "dismissButton"})
            listen(getControl(button, true), display::EventType::Triggered, [this] { onCloseClick(); });
        for (const char* button : {"closeSocialButton", "SendGiftButton"})
            listen(getControl(button, true), display::EventType::Triggered, [this] { showFeedGroup(); });
    }

    void share()
    {
        auto feed = make<dataModel::PublishFeedData>();
        feed->feedSpecId = dataModel::PublishFeedData::POKER_TOURNAMENT_FEED;
        if (const auto* input = getTextInput("messageTextInput"))
            feed->message = util::StringUtil::trim(input->text());
        feed->customData = Value::map(); // only a story carries the message
        _publish->dispatch(*feed);
        closeDialog();
    }

    void showFeedGroup(bool isShown = true)
    {
        auto* gifts = getControl("SocialGiftingPopup", true);
        if (isShown && gifts && gifts->visible())
            animations::AnimationUtil::animate(gifts, "Outro");
        for (const char* id : {"postFeedGroup_messageTextInput", "shareOnFacebook", "dismissButton"})
            setShownIfThere(id, isShown);
    }

    Inject<signals::PublishFeedSignal> _publish;
};

}

namespace features {

void installPokerLobby(Kernel& k)
{
    using namespace view;
    k.classes.add<PokerLobbyView, PokerFrontendView, PokerHUD, PokerCashGamesView, LobbyTableView, PokerSNGView,
        PokerTournamentIconView, PokerLeaderboardView, PlayerProfileDisplayView, PokerMiniChatView, PokerFullChatView>();
    k.mediators.map<PokerLobbyView, mediator::PokerLobbyViewMediator>();
    k.mediators.map<PokerFrontendView, mediator::PokerFrontendViewMediator>();
    k.mediators.map<PokerHUD, mediator::PokerHUDMediator>();
    k.mediators.map<PokerCashGamesView, mediator::PokerCashGamesMediator>();
    k.mediators.map<PokerSNGView, mediator::PokerSNGViewMediator>();
    k.mediators.map<PokerMiniChatView, mediator::PokerMiniChatViewMediator>();
    k.mediators.map<PokerFullChatView, mediator::PokerFullChatViewMediator>();
    k.injector.value(MakeView([] { return make<PokerLobbyView>(); }), "PokerLobbyView");
    offerDialog<PokerShareDialogMediator>(k, "PokerShareDialogView", "poker/frontend/pokerShareDialogLayout.json");
}

}
