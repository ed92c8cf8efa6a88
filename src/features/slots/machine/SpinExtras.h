#pragma once
#include "slots/machine/MachinePart.h"

namespace model {
class DelayedEventsModel;
}
namespace service {
class IPlayerService;
class IStatsController;
}
namespace signals {
struct BetableSlotsBetResponseSignal;
struct DisplayMessagePopupSignal;
}
namespace view {
class PopupManager;
}

namespace mediator {

// What a spin brings besides its win: experience, delayed events, purchase offers, and messages when the spin fails or the player
// runs out of chips.
class SpinExtras : public MachinePart {
public:
    explicit SpinExtras(SlotMachineMediator&);
    void postConstruct() override;
    void setUp() override;
    void spinBegins(SpinKind) override;

    void countFirst(); // reports the first spin since the player has sat down
    void fail(const std::string& message);
    void learn(const Answer&);
    void processDelayedEvents();
    void countForOffers();

    static constexpr double bustOutAfterLoss = 0.5, bustOutAfterWin = 3; // seconds until the bust-out dialog
    bool isBustOut() const { return _isBustOut; } // the server has reported that the player has too few chips
    bool checkBustOut(); // opens the bust-out dialog if it is due; true if it opens

private:
    bool _isBustOut = false;
    bool _isRecordRenewed = false; // the player record has been reloaded since the answer to this spin
    bool _hasSpun = false;

    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IPlayerService> _playerService;
    Inject<service::IStatsController> _stats;
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _bustOut{"ShowSlotsBustOutSignal"}, _xp{"BAMSignal"}, _hideLoading{"HideLoadingViewSignal"},
        _leaveTable{"LeaveTableCommandSignal"}, _impulseBuy{"UpdateImpulseBuyCommandSignal"};
};

}
