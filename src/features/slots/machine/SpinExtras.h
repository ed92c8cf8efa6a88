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

// What a spin brings beside its win: experience, news that waits for the reels, offers now and then, and words when it has failed
// or when the chips are gone.
class SpinExtras : public MachinePart {
public:
    explicit SpinExtras(SlotMachineMediator&);
    void setUp() override;

    void countFirst(); // since the player has sat down
    void fail(const std::string& message);
    void learn(const Answer&);
    void processDelayedEvents();
    void countForOffers();

    static constexpr double bustOutAfterLoss = 0.5, bustOutAfterWin = 3; // seconds
    bool isBustOut() const { return _isBustOut; } // the house knows that he has too little
    void forgetBustOut() { _isBustOut = false; }
    bool checkBustOut(); // true when it is told now

private:
    bool _isBustOut = false;
    bool _isRecordRenewed = false; // the player's, since the answer to this spin
    bool _hasSpun = false;

    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IPlayerService> _playerService;
    InjectOptional<service::IStatsController> _stats;
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _bustOut{"ShowSlotsBustOutSignal"}, _xp{"BAMSignal"}, _hideLoading{"HideLoadingViewSignal"},
        _leaveTable{"LeaveTableCommandSignal"}, _impulseBuy{"UpdateImpulseBuyCommandSignal"};
};

}
