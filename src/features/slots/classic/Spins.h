#pragma once
#include "slots/classic/ClassicPart.h"
#include "sounds/SoundManager.h"

namespace model {
class SlotsBankModel;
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

// The road of one spin, from the player's press to the moment at which its win begins to show.
class Spins : public ClassicPart {
public:
    explicit Spins(SlotsWindowMediator&);
    void setUp() override;
    void winShows(const Answer&, const WhatFollows&) override;

    static constexpr double QUICKSTOP_RETRY_TIME = 0.25, MIN_TIME_BETWEEN_SPINS = 1.5; // seconds; the latter from an answer on

    // The one entry for all spins but free ones. While the reels turn it hurries them. True when a new spin has begun: at a shut
    // gate one that comes by itself waits until that opens, and is asked for anew.
    enum Action { Spin, Autoplay, SocialSpin };
    bool mainAction(Action = Spin);
    void start(); // the next of a series of free spins, too
    void forget(); // what was asked for and has not begun
    SpinKind kind() const { return _kind; }
    bool areReelsAtRest() const { return view().reelEngine().reelState() == util::ReelEngine::REEL_STATE_STOPPED; }
    const char* clickSound = "spinButtonClick"; // of the next one

private:
    SpinKind nextKind() const;
    bool mayStart();
    void gateOpens();
    bool isFree() const;
    void showText();
    void send();
    void take(const Answer&);
    void fail(const std::string& message);
    void startDebugSpinTimer();
    void tryStop(bool quickly);
    void reelsStopped();
    void settle(bool isQuick);

    SpinKind _kind = SpinKind::Bet;
    SpinGate::Hold _turning, _pause; // the latter since the server wants some time between two spins
    std::optional<Action> _dropped; // comes again when the gate opens
    std::optional<double> _pressed; // when, before the gate was open: it counts, and the reels start as soon as they may
    bool _stopsQuickly = false;
    bool _isCounted = true; // the last spin, for offers that come now and then
    Call _tryStop, _endOfPause, _debugSpinTimer;
    sounds::BaseSoundManager::Name _reelSoundId;

    Inject<model::SlotsBankModel> _bank;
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
