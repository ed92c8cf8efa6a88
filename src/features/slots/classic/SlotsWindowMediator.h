#pragma once
#include "slots/classic/SlotsWindow.h"
#include "slots/classic/WhatFollows.h"
#include "slots/machine/MachinePart.h"

namespace signals {
struct BetableSlotsBetResponseSignal;
}

namespace mediator {

// Runs a classic machine. Between two spins stands a gate; what comes after one is decided in whatFollows() alone.
class SlotsWindowMediator : public SlotMachineMediator {
public:
    static constexpr double QUICKSTOP_RETRY_TIME = 0.25, MIN_TIME_BETWEEN_SPINS = 1.5; // seconds; the latter from an answer on

    void stopAutoSpins() override { _now.autoSpins = 0; }
    void enableBetSpinControls() override { enableSpinButtons(true); }
    void disableBetSpinControls() override { enableSpinButtons(false); }
    void waitFor(const char* name, const std::function<void(Callback<> over)>& show) override;
    void comeToRest() override;

protected:
    void registerButtons() override;
    void begin() override;
    void stopSpins() override { stopAutoSpins(); }

    // Themes add to these what is their own.
    virtual void spin();
    virtual void stop(bool quickly);
    virtual void onBetResponse(const Answer&);
    virtual void onReelsStopped();

private:
    void enableSpinButtons(bool isEnabled);
    void mainAction();
    void tryStop(bool quickly);
    void openGate();
    void goOn();
    void take(const WhatFollows&);
    bool areReelsAtRest() const { return view().reelEngine().reelState() == util::ReelEngine::REEL_STATE_STOPPED; }

    AfterSpin _now;
    bool _isGateOpen = true, _isSpinDue = false; // an automatic one, as soon as the gate opens
    bool _isResting = true;
    Call _tryStop, _gate;

    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
    Inject<BaseSignal> _reelsStopped{"SlotsReelsStopped"};
};

}
