#pragma once
#include "slots/machine/MachinePart.h"

namespace model {
class DelayedEventsModel;
}
namespace signals {
struct DisplayMessagePopupSignal;
struct SlotsBetFailure;
}

namespace mediator {

// The road of one paid spin: from the player's tap to the moment at which he may tap again.
class SpinCycle : public MachinePart {
public:
    explicit SpinCycle(SlotsTemplateMediator&);
    void setUp();

    bool introMusicPlays = false; // until a spin ends it

    // For other kinds of spins, each in a state of its own.
    using Request = std::function<void()>; // sends it
    using Stopped = std::function<void()>;
    void listenToSpin(Stopped);
    void spin(const Request&, bool hasSound);
    void stopSpinSound();

    void handleReelsStopped(double celebrationDelay); // what the answer leads to; asked again after a mystery bonus
    void handleSpinContinue(); // a payout frame is over
    void processDelayedEvents(); // what waited for the reels to stand

    template <class F> void whenSpinAsked(F function) { listenHere(_machine.spinRequested, std::move(function)); }

private:
    void enterIntro();
    void introComplete();
    void enterIdle();
    void offerSpin(); // in the states in which he may play on
    void mayBetSpin();
    void refuse(const std::string& reason);

    void enterBetSpin();
    void startBetSpin();
    void sendBet();
    void take(const Answer&);
    void fail(const std::string& message);

    void tryStop(bool quickly);
    void enterQuickStop();
    void reelStopped(int reel);
    void playReelStopSound(int reel);
    void loseSpin();
    void enterShowPaylines();

    Call _tryStop;
    sounds::BaseSoundManager::Name _spinSound;
    int _spinsAfterSit = 0;
    double _lastAnswer = -1e9; // by the game's clock, in milliseconds

    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<service::ISlotsService> _service;
    InjectOptional<service::IStatsController> _stats;
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
    Inject<signals::SlotsBetFailure> _failed;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _reelStopped{"SlotsReelStopped"}, _reelsStopped{"SlotsReelsStopped"}, _betSpin{"SlotsBetSpinSignal"},
        _won{"SlotsBetSpinWinSignal"}, _wonBig{"SlotsBetSpinBigWinSignal"}, _lost{"SlotsBetSpinLossSignal"}, _xp{"BAMSignal"},
        _giftShop{"DisplayGiftShopDialogViewSignal"}, _hideLoading{"HideLoadingViewSignal"},
        _leaveTable{"LeaveTableCommandSignal"};
};

}
