#pragma once
#include "slots/template/TemplatePart.h"

namespace model {
class VersionModel;
}
namespace service {
class IPlayerService;
}
namespace signals {
struct SlotsBetFailure;
}
namespace states::slots {
struct SlotsBaseSpinState;
}

namespace mediator {

// A paid spin, from the player's press to the moment when the next one can start. The other kinds of spins use start() too.
class SpinCycle : public TemplatePart {
public:
    explicit SpinCycle(SlotsTemplateMediator&);
    void setUp() override;

    static constexpr double QUICKSTOP_RETRY_TIME = 0.5, MIN_TIME_BETWEEN_SPINS = 1.5; // seconds

    enum class Music { UntilNextSpin, Lasting };
    void playMusic(const char* id, Music = Music::Lasting);

    // A spin of any kind. It belongs to the state in which it has started, which also sends the request.
    struct Spin {
        SpinKind kind = SpinKind::Bet;
        // Called when the reels have stopped: continues depending on the answer.
        std::function<void(double celebrationDelay)> decide;
        bool hasSound = true;
    };
    void start(Spin);
    bool hasUnfinished() const; // free spins or a bonus game from the last visit, which come first
    double untilNextSpin() const; // seconds; the server requires some time between two spins
    bool isInterrupted() const; // the player sees what was found, before the win
    bool resume(); // for states that spin: continues an interrupted spin; false if there is none
    void decide(double celebrationDelay); // called again after a mystery bonus
    void learn(const Answer&); // adds the spin's experience
    void stopWhenAsked(); // from now on a press on the spin button stops the reels quickly
    void stopSpinSound();
    void handleSpinContinue(); // for the end of a payout frame, of the jackpot's dialog and of a bonus game

    template <class F> void whenSpinAsked(F function) { listenHere(_machine.spinRequested, std::move(function)); }

private:
    void enterIntro();
    void introComplete();
    void enterIdle();
    void offerSpin(); // for states in which the player can start the next spin
    const char* obstacle() const; // what keeps the player from spinning at the present bet; null: nothing
    void mayBetSpin();
    void refuse(const std::string& reason);

    void enterBetSpin();
    void awaitBetSpin();
    void startBetSpin();
    void sendBet();
    void follow(); // listens to the spin's signals while the current state lasts
    void take(const Answer&);
    states::slots::SlotsBaseSpinState& spinState() const; // of the current or last spin
    double celebrationDelay() const;
    void reelsStopped();
    void decideBetSpin(double celebrationDelay);
    const char* announceWin(const Answer&); // returns the state that shows it

    void stopNow();
    void tryStop(bool quickly);
    void enterQuickStop();
    void loseSpin();
    void enterShowPaylines();

    Spin _spin; // the current or last one
    Call _tryStop;
    sounds::BaseSoundManager::Name _spinSound;
    bool _isIntroSeen = false, _isTurning = false, _stopsAtOnce = false, _musicEndsWithSpin = false;
    double _lastAnswer = -MIN_TIME_BETWEEN_SPINS; // when it came, in seconds of the game's clock

    Inject<model::SlotsBankModel> _bank;
    Inject<model::VersionModel> _version;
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
