#pragma once
#include "doors/Celebrations.h"
#include "videoPoker/VideoPokerBets.h"
#include "videoPoker/VideoPokerService.h"
#include "videoPoker/VideoPokerView.h"
#include "videoPoker/VideoTemplatePayoutFrameView.h"

namespace model {
class DelayedEventsModel;
class IMasterControlProgram;
class Jackpots;
class ZAZSlotsPlayerModel;
}
namespace service {
class IAdService;
}
namespace signals {
struct DisplayMessagePopupSignal;
struct ResponsibleGamingDisplaySignal;
}
namespace view {
class PopupManager;
class ViewLayerManager;
}

namespace mediator {

// Runs a video poker machine: the player bets, holds some of the five cards, and gets new ones for the rest.
class VideoPokerMediator : public ViewMediatorOf<view::VideoPokerView> {
    using Codes = dataModel::CardCodes;
    using Drinks = Dictionary<std::string, Ref<const dataModel::DrinksData>>;
    using Frame = view::VideoTemplatePayoutFrameView;
    enum class State { Deal, Wait, Draw }; // what the big button does

    void viewLoaded() override;
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void onKeyUp(const display::KeyEvent&) override;
    const dataModel::spec::VideoPokerSpec& spec() const { return *view().spec(); }

    // Bets
    void chooseBets();
    void selectColumn(int column);
    void changeBet(void (model::VideoPokerBets::*change)());
    void showBet();

    // A hand
    void enter(State);
    void pressed();
    void deal();
    void dealt(const dataModel::DealResponse&);
    void toggleHold(size_t card);
    void releaseAll();
    void draw();
    void drawn(const dataModel::DrawResponse&);
    void finish(const dataModel::DrawResponse&);
    void celebrate(const dataModel::DrawResponse&);
    void endHand();
    void failed(const std::string& message);

    // Cards
    void showCards(const Codes&);
    Value faceOf(std::string_view code) const;
    void quicken(Animation&) const;
    void turn(const char* animation, Callback<> done, int slowFrom = -1); // all five cards; those from slowFrom on turn slowly
    void playSound(const char* name);

    // The rest of the screen
    void highlightWin(bool isHighlighted);
    void showSpeed();
    void showAmount(const char* label, const char* text, double amount);
    void updateDrinks(const Drinks&);
    void startJackpot();
    void followJackpot(const model::VideoPokerThemeStateModel*);
    void showJackpot(); // each frame
    void leave();

    State _state = State::Deal;
    model::VideoPokerBets _bets;
    int _speed = 1, _winningRow = -1;
    bool _isFirstHand = true, _keepsAll = false;
    double _pressedAt = -10; // when the big button was last used, in seconds
    Call _ready; // enables it again
    Ref<Frame> _frame;
    std::vector<Ref<dataModel::Drink>> _knownDrinks;
    view::Stage _stage; // held during a hand

    Inject<view::ICelebrations> _celebrations;
    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<model::IDrinksModel> _drinks;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::Jackpots> _jackpots;
    Inject<model::SimpleGameModel> _game;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IVideoPokerService> _service;
    Inject<service::VideoPokerDealt> _dealt{"VideoPokerDealResponse"};
    Inject<service::VideoPokerDrawn> _drawn{"VideoPokerDrawResponse"};
    Inject<service::VideoPokerFailed> _failed{"VideoPokerFailureResponse"};
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<signals::ResponsibleGamingDisplaySignal> _showLimit;
    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    InjectOptional<service::IAdService> _ads;
    Inject<BaseSignal> _shop{"DisplayGiftShopDialogViewSignal"}, _xp{"BAMSignal"}, _leaveTable{"LeaveTableCommandSignal"},
        _showLoading{"ShowLoadingViewSignal"}, _hideLoading{"HideLoadingViewSignal"}, _loadingShown{"LoadingViewLoadedSignal"},
        _displayLobby{"DisplayLobbySignal"}, _frameFinished{"SlotsPayoutFrameFinishedSignal"};
};

}
