#pragma once
#include "slots/template/TemplatePart.h"

namespace signals {
struct SlotsBetFailure;
}

namespace service {
class IPlayerService;
}

namespace mediator {

// The road of one paid spin: from the player's tap to the moment at which he may tap again.
class SpinCycle : public TemplatePart {
public:
    explicit SpinCycle(SlotsTemplateMediator&);
    void setUp() override;

    static constexpr double QUICKSTOP_RETRY_TIME = 0.5, MIN_TIME_BETWEEN_SPINS = 1.5; // seconds
    bool introMusicPlays = false; // until a spin ends it

    // One spin of any kind, in the present state, whose visit it belongs to.
    struct Spin {
        SpinKind kind;
        std::function<void()> send; // asks the server for it
        std::function<void(double celebrationDelay)> decide; // what the answer leads to, once the reels stand
        bool hasSound = true;
    };
    void start(Spin);
    double untilNextSpin() const; // seconds; the server wants some time between two
    bool isInterrupted() const { return _interrupted.has_value(); } // by what is shown before the win
    bool resume(); // on coming to a state of spins: false when there is no spin to go on with
    void decide(double celebrationDelay); // also after a mystery, a second time
    void learn(const Answer&); // what the player has gained in experience
    void stopWhenAsked(); // the player can't wait
    void stopSpinSound();
    void handleSpinContinue(); // a payout frame is over

    template <class F> void whenSpinAsked(F function) { listenHere(_machine.spinRequested, std::move(function)); }

private:
    void enterIntro();
    void introComplete();
    void enterIdle();
    void offerSpin(); // in the states in which he may play on
    void mayBetSpin();
    void refuse(const std::string& reason);

    void enterBetSpin();
    void awaitBetSpin();
    void startBetSpin();
    void sendBet();
    void follow(); // in the present state
    void take(const Answer&);
    void reelsStopped();
    void decideBetSpin(double celebrationDelay);

    void stopNow();
    void tryStop(bool quickly);
    void enterQuickStop();
    void loseSpin();
    void enterShowPaylines();

    Spin _spin; // the last one
    std::optional<double> _interrupted; // how long its celebration waits afterwards
    Call _tryStop;
    sounds::BaseSoundManager::Name _spinSound;
    bool _isIntroSeen = false, _isTurning = false, _stopsAtOnce = false;
    double _lastAnswer = -MIN_TIME_BETWEEN_SPINS; // seconds of the game's clock

    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IPlayerService> _playerService;
    Inject<service::ISlotsService> _service;
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
    Inject<signals::SlotsBetFailure> _failed;
    Inject<BaseSignal> _reelStopped{"SlotsReelStopped"}, _reelsStopped{"SlotsReelsStopped"}, _betSpin{"SlotsBetSpinSignal"},
        _won{"SlotsBetSpinWinSignal"}, _wonBig{"SlotsBetSpinBigWinSignal"}, _lost{"SlotsBetSpinLossSignal"},
        _giftShop{"DisplayGiftShopDialogViewSignal"};
};

}
