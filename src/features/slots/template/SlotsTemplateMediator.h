#pragma once
#include "games/ZAZState.h"
#include "slots/machine/SlotMachineMediator.h"
#include "slots/template/SlotsTemplateView.h"

namespace device {
class Files;
}
namespace view {
class PopupManager;
}

class CommandMap;

namespace mediator {

class BonusRounds;
class FreeSpinSeries;
class SlotsBets;
class SpinCycle;
class WinCelebrations;

// Runs template machines, whose looks come from data. Every phase of play is a state of content/states/slots_state_machine.json,
// and the parts below implement the states. Listeners and timers of a state end with it.
class SlotsTemplateMediator : public SlotMachineMediator {
public:
    SlotsTemplateMediator();
    ~SlotsTemplateMediator() override;
    view::SlotsTemplateView& view() const { return static_cast<view::SlotsTemplateView&>(SlotMachineMediator::view()); }

    // For the parts of template machines
    util::statemachine::ZAZState& state() const; // the current one
    util::statemachine::ZAZState& state(std::string_view name) const;
    template <class S> S& state(std::string_view name) const { return dynamic_cast<S&>(state(name)); } // see SpinStates.h
    void changeState(std::string_view state); // at once; the current state must have a transition to it
    void changeStateAfter(double seconds, std::string_view state); // unless the state changes before; 0: in the next frame
    void refuse(const char* reason); // only in a guard: prevents the change of state
    void goBack() { changeStateAfter(0, "RETURN"); } // to the state left by the last "@" action, see StateMachine.h
    Signal<> spinRequested, paytableRequested; // by buttons, keys or gestures; each state decides what happens

    SpinCycle& spins() const { return *_spins; }
    SlotsBets& bets() const { return *_bets; }
    WinCelebrations& wins() const { return *_wins; }
    FreeSpinSeries& freeSpins() const { return *_freeSpins; }
    BonusRounds& bonuses() const { return *_bonuses; }

    // For the parts of all machines
    void pressSpin() override { spinRequested.dispatch(); }
    void stopAutoSpins() override;
    void enableBetSpinControls() override;
    void disableBetSpinControls() override;
    void waitFor(const char* state, const std::function<void(Callback<> over)>& show) override;
    void comeToRest() override;

private:
    void addParts() override;
    void registerButtons() override;
    void begin() override;
    void stopSpins() override;
    void onRemoveFromStage() override;
    void onKeyUp(const display::KeyEvent&) override;

    void tellMoments();
    void rest();
    void startMusic();
    void onSwipe();
    void onSpin();

    Ref<util::statemachine::ZAZStateMachine> _states;
    Ref<SpinCycle> _spins;
    Ref<SlotsBets> _bets;
    Ref<WinCelebrations> _wins;
    Ref<FreeSpinSeries> _freeSpins;
    Ref<BonusRounds> _bonuses;
    double _stoppedByHand = -10; // when the player last stopped automatic, given or free spins, in seconds

    Inject<CommandMap> _commands;
    Inject<device::Files> _files;
    Inject<model::ConsoleModel> _console;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<view::PopupManager> _popups;
};

}
