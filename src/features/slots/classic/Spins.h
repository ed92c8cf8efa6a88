#pragma once
#include "slots/classic/ClassicPart.h"
#include "sounds/SoundManager.h"

namespace model {
class VersionModel;
}
namespace signals {
struct BetableSlotsBetResponseSignal;
struct ResponsibleGamingDisplaySignal;
struct SlotsBetFailure;
}
namespace util {
class ErrorManager;
}

namespace mediator {

// A spin, from the player's press to the moment when the display of its win begins.
class Spins : public ClassicPart {
public:
    explicit Spins(SlotsWindowMediator&);
    void setUp() override;
    void winShows(const Answer&, const WhatFollows&) override;

    // Seconds; MIN_TIME_BETWEEN_SPINS is counted from the server's answer.
    static constexpr double QUICKSTOP_RETRY_TIME = 0.25, MIN_TIME_BETWEEN_SPINS = 1.5;

    // Starts any spin except those of a free-spin series, or stops the reels quickly if they are turning. Returns true if a new
    // spin has begun, or will begin when the gate opens soon after this press. An automatic or social spin is also started when
    // the gate opens.
    enum Action { Spin, Autoplay, SocialSpin };
    bool mainAction(Action = Spin);
    void start(); // also used for the free spins of a series
    void forget(); // cancels a requested spin that has not begun
    void showText(); // on the spin button
    SpinKind kind() const { return _kind; }
    bool areReelsAtRest() const { return view().reelEngine().reelState() == util::ReelEngine::REEL_STATE_STOPPED; }
    const char* clickSound = "spinButtonClick"; // for the next spin

private:
    // What a press does while the reels turn, when nothing delays the next spin, and while something does.
    void stopReels();
    bool startIfAllowed();
    bool pressAtGate();
    SpinKind nextKind() const;
    bool mayStart();
    void gateOpens();
    bool isFree() const;
    void send();
    void take(const Answer&);
    void fail(const std::string& message);
    void startDebugSpinTimer();
    bool stopsQuickly() const;
    void tryStop(bool quickly);
    void reelsStopped();
    void settle(bool isQuick);
    void checkBustOut();

    SpinKind _kind = SpinKind::Bet;
    SpinGate::Hold _turning, _pause; // _pause: the server requires some time between two spins
    std::optional<Action> _dropped; // the automatic or social spin to start when the gate opens
    std::optional<double> _pressed; // when the player pressed while the gate was shut; the spin starts if the gate opens soon
    bool _stopsQuickly = false; // the player has asked for it
    bool _isCounted = true; // false until the last spin has been counted for purchase offers
    Call _tryStop, _endOfPause, _debugSpinTimer;
    sounds::BaseSoundManager::Name _reelSoundId;

    Inject<model::VersionModel> _version;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    Inject<util::ErrorManager> _errors;
    Inject<model::ConsoleModel> _console;
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
    Inject<signals::SlotsBetFailure> _failed;
    InjectOptional<signals::ResponsibleGamingDisplaySignal> _betLimit;
    Inject<BaseSignal> _reelStopped{"SlotsReelStopped"}, _reelsStopped{"SlotsReelsStopped"},
        _giftShop{"DisplayGiftShopDialogViewSignal"};
};

}
