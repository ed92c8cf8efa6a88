#pragma once
#include "games/ZAZState.h"
#include "slots/machine/SlotsTemplateView.h"
#include "view/BaseViewMediator.h"
#include <span>

namespace device {
class Files;
}
namespace model {
class ActionModel;
class ConsoleModel;
class IMasterControlProgram;
class SlotsBankModel;
class VersionModel;
class ZAZSlotsPlayerModel;
}
namespace service {
class ISlotsService;
}
namespace view {
class PopupManager;
class ViewLayerManager;
}

class CommandMap;

namespace mediator {

class BonusRounds;
class FreeSpinSeries;
class MachinePart;
struct MachineParts;
class SlotsBets;
class SpinCycle;
class WinCelebrations;

// Runs a slot machine from the player's coming to his leaving. Every phase of play is a state of content/states/
// slots_state_machine.json; the parts below work in them. Whatever a state has begun ends with it.
class SlotsTemplateMediator : public ViewMediatorOf<view::SlotsTemplateView> {
public:
    using Answer = data::betable::SlotsBetResponse;
    SlotsTemplateMediator();
    ~SlotsTemplateMediator() override;

    // For its parts.
    const dataModel::spec::SlotMachineSpec& spec() const { return view().spec(); }
    util::statemachine::ZAZState& state() const; // of now
    util::statemachine::ZAZState& state(std::string_view name) const;
    void changeState(std::string_view state); // at once, if the present one leads there
    void changeStateAfter(double seconds, std::string_view state); // unless something else comes first; 0: the next frame
    void refuse(const char* reason); // in a guard
    void goBack() { changeStateAfter(0, "RETURN"); } // to the state that began all this
    bool hasFreeSpins() const;
    Signal<> spinRequested, paytableRequested; // what they mean depends on the state
    Ref<const Answer> answer; // of the last spin; none while the next one waits for its own

    SpinCycle& spins() const { return *_spins; }
    SlotsBets& bets() const { return *_bets; }
    WinCelebrations& wins() const { return *_wins; }
    FreeSpinSeries& freeSpins() const { return *_freeSpins; }
    BonusRounds& bonuses() const { return *_bonuses; }
    std::span<const Ref<MachinePart>> parts() const { return _parts; } // these, and those of other features

    void leaveTable(); // without asking
    void startProcessingActions(); // what happens to others at the bank
    void pauseProcessingActions();

private:
    void postConstruct() override;
    void onAddedToStage() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void onMediatorRemove() override;
    void onKeyUp(const display::KeyEvent&) override;

    void setUp();
    template <class P> Ref<P> add();
    void registerButtons();
    void hover(const display::DisplayObject& button, const display::TouchEvent&);
    void startMusic();
    void playerLeaves();
    void hideTable();
    void removeView();
    void stopProcessingActions();
    void onSwipe();

    Ref<util::statemachine::ZAZStateMachine> _states;
    Ref<SpinCycle> _spins;
    Ref<SlotsBets> _bets;
    Ref<WinCelebrations> _wins;
    Ref<FreeSpinSeries> _freeSpins;
    Ref<BonusRounds> _bonuses;
    std::vector<Ref<MachinePart>> _parts;
    const display::DisplayObject* _hovered = nullptr; // only to compare
    Call _keepAlive, _loadSamples, _actionTicks;
    bool _isSetUp = false;

    Inject<Injector> _injector;
    Inject<MachineParts> _otherParts;
    Inject<CommandMap> _commands;
    Inject<device::Files> _files;
    Inject<model::ActionModel> _actions;
    Inject<model::ConsoleModel> _console;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::SlotsBankModel> _bank;
    Inject<model::VersionModel> _version;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    InjectOptional<service::IStatsController> _stats;
    Inject<BaseSignal> _themeEntered{"SlotsThemeEnteredSignal"}, _hideLoading{"HideLoadingViewSignal"},
        _loadingShown{"LoadingViewLoadedSignal"}, _leaveTable{"LeaveTableCommandSignal"}, _nextAction{"ProcessNextActionSignal"},
        _startActions{"StartProcessingActions"}, _stopActions{"StopProcessingActions"};
};

}
