#pragma once
#include "slots/classic/ClassicPart.h"
#include "sounds/SoundManager.h"

namespace model {
class SlotsBankModel;
class VersionModel;
}
namespace signals {
struct BetableSlotsBetResponseSignal;
struct SlotsBetFailure;
}

namespace mediator {

// The road of one spin, from the player's press to the moment at which its win begins to show.
class Spins : public ClassicPart {
public:
    explicit Spins(SlotsWindowMediator&);
    void setUp() override;

    static constexpr double QUICKSTOP_RETRY_TIME = 0.25, MIN_TIME_BETWEEN_SPINS = 1.5; // seconds; the latter from an answer on

    // The one entry for all spins but free ones. While the reels turn it hurries them. True when a new spin has begun: at a shut
    // gate one that comes by itself waits until that opens, and is asked for anew.
    enum Action { Spin, Autoplay, SocialSpin };
    bool mainAction(Action = Spin);
    void start(); // the next of a series of free spins, too
    SpinKind kind() const { return _kind; }
    bool areReelsAtRest() const { return view().reelEngine().reelState() == util::ReelEngine::REEL_STATE_STOPPED; }

private:
    bool mayBet();
    void gateOpens();
    void send();
    void take(const Answer&);
    void tryStop(bool quickly);
    void stopReels(bool quickly);
    void reelsStopped();

    SpinKind _kind = SpinKind::Bet;
    SpinGate::Hold _turning, _pause; // the latter since the server wants some time between two spins
    std::optional<Action> _dropped; // comes again when the gate opens
    bool _isPressed = false; // in the pause: it counts, and the reels start behind that
    bool _stopsQuickly = false;
    Call _tryStop, _endOfPause;
    sounds::BaseSoundManager::Name _reelSoundId;

    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
    Inject<BaseSignal> _reelStopped{"SlotsReelStopped"}, _reelsStopped{"SlotsReelsStopped"};
};

}
