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

// Runs a slot machine whose looks come from data. Every phase of play is a state of content/states/slots_state_machine.json; the
// parts below work in them. Whatever a state has begun ends with it.
class SlotsTemplateMediator : public SlotMachineMediator {
public:
    SlotsTemplateMediator();
    ~SlotsTemplateMediator() override;
    view::SlotsTemplateView& view() const { return static_cast<view::SlotsTemplateView&>(SlotMachineMediator::view()); }

    // For its own parts.
    util::statemachine::ZAZState& state() const; // of now
    util::statemachine::ZAZState& state(std::string_view name) const;
    void changeState(std::string_view state); // at once, if the present one leads there
    void changeStateAfter(double seconds, std::string_view state); // unless something else comes first; 0: the next frame
    void refuse(const char* reason); // in a guard
    void goBack() { changeStateAfter(0, "RETURN"); } // to the state that began all this
    Signal<> spinRequested, paytableRequested; // what they mean depends on the state

    SpinCycle& spins() const { return *_spins; }
    SlotsBets& bets() const { return *_bets; }
    WinCelebrations& wins() const { return *_wins; }
    FreeSpinSeries& freeSpins() const { return *_freeSpins; }
    BonusRounds& bonuses() const { return *_bonuses; }

    // For all parts.
    void pressSpin() override { spinRequested.dispatch(); }
    void stopAutoSpins() override;
    void enableBetSpinControls() override;
    void disableBetSpinControls() override;
    void waitFor(const char* state, const std::function<void(Callback<> over)>& show) override;
    bool hasGreatWin() const override;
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

    Ref<util::statemachine::ZAZStateMachine> _states;
    Ref<SpinCycle> _spins;
    Ref<SlotsBets> _bets;
    Ref<WinCelebrations> _wins;
    Ref<FreeSpinSeries> _freeSpins;
    Ref<BonusRounds> _bonuses;

    Inject<CommandMap> _commands;
    Inject<device::Files> _files;
    Inject<model::ConsoleModel> _console;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<view::PopupManager> _popups;
};

}
