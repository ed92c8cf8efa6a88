#pragma once
#include "bingo/HallBoard.h"
#include "bingo/HallExtras.h"
#include "doors/Celebrations.h"
#include "view/BaseViewMediator.h"

class Injector;

namespace games {
class LeaveQuestion;
}
namespace model {
class ActionModel;
class Collected;
class IChatModel;
}
namespace service {
class IChatService;
class IKontagentService;
class IMoPubService;
class IStatsController;
}
namespace signals {
struct DisplayMessagePopupSignal;
}
namespace view {
class PopupManager;
}

namespace mediator {

// Runs a visit to a bingo hall: buying cards, waiting for the round, playing, and the results.
class BingoTemplateMediator : public ViewMediatorOf<view::BingoTemplateView> {
    void onMediatorRegister() override;
    void viewLoaded() override;
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void onMediatorRemove() override;

    // The round
    void enter(); // the server has given the player a place
    void clientStateChanged(const std::string& old, const std::string& now);
    void serverStateChanged(const std::string& now);
    void fillCards();
    void refreshCards();
    void showResultsWhenDecided(); // as soon as no card can win any more
    void awaitResults(double patience = 3); // seconds; what the last marks and claims have won belongs to them
    void showResults();
    void reset();
    void showTimer();
    void showSide(bool isOpen);
    bool hasRoomForSide() const; // beside the cards for sale
    void explainOrders();

    // Cards
    void buy(int count);
    void buyPending();
    void cardsRefused();
    void bingoCalled();

    // Leaving, chat and collection
    void left();
    void remove();

    void registerChat();
    void sendChat();
    void fillTray();
    const model::BingoRoomModel::Spec* spec() const { return _room->locationSpec(); }

    Ref<HallBoard> _board;
    Ref<HallCards> _cards;
    Ref<HallExtras> _extras;
    bool _isOrderSent = false; // the pending card order was sent to the server
    bool _awaitsCards = false; // bought, but the server hasn't answered yet
    bool _isLeaving = false;
    std::string _trackedTheme; // reported to the analytics; empty until the player has a place
    view::Stage _stage; // held during the player's round

    Inject<view::ICelebrations> _celebrations;
    Inject<Injector> _injector;
    Inject<games::LeaveQuestion> _leaveQuestion;
    Inject<model::ActionModel> _actions;
    Inject<model::BingoRoomModel> _room;
    Inject<model::Collected> _collected;
    Inject<model::IChatModel> _chat;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IBingoService> _service;
    Inject<service::BingoPollService> _poll;
    Inject<service::IChatService> _chatService;
    InjectOptional<service::IKontagentService> _kontagent;
    InjectOptional<service::IMoPubService> _interstitials;
    Inject<service::IStatsController> _stats;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
    Inject<view::PopupManager> _popups;
    InjectOptional<BaseSignal> _viewLoaded{"TableViewLoadedSignal"};
    Inject<BaseSignal> _stopActions{"StopProcessingActions"}, _loadingShown{"LoadingViewLoadedSignal"},
        _leaveTable{"LeaveTableCommandSignal"}, _obtainedCollection{"ObtainedCollection"},
        _delayedCollectible{"DelayedCollectibleEvent"}, _obtainedCollectible{"ObtainedCollectible"},
        _hideLoading{"HideLoadingViewSignal"};
    Inject<BaseSignal> _matchComplete{"BingoMatchCompleteSignal"}, _cardComplete{"BingoCardCompleteSignal"},
        _buyComplete{"BingoBuyCompleteSignal"}, _buyUpsell{"BingoBuyUpsellSignal"}, _timerUpdate{"BingoTimerUpdateSignal"},
        _daubbed{"BingoDaubbedSignal"}, _refreshCards{"BingoRefreshCardsSignal"};
};

}
