#pragma once
#include "slots/machine/SlotMachineView.h"
#include "view/BaseViewMediator.h"
#include <span>

namespace games {
class LeaveQuestion;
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
class ViewLayerManager;
}

namespace mediator {

class MachinePart;
class SpinExtras;
struct MachineParts;

// Runs a visit to a slot machine. Subclasses define how one kind of machine is played; parts (MachinePart.h) do everything else.
class SlotMachineMediator : public ViewMediatorOf<view::SlotMachineView> {
public:
    using Answer = data::betable::SlotsBetResponse;
    SlotMachineMediator();
    ~SlotMachineMediator() override;

    const dataModel::spec::SlotMachineSpec& spec() const { return view().spec(); }
    bool hasFreeSpins() const { return numFreeSpinsAvailable() > 0; }
    int32_t numFreeSpinsAvailable() const;
    Ref<const Answer> answer; // to the last spin; null while a spin waits for its answer
    void bookWin(); // the player has seen the win: the shown balance now includes it, and the chips that drinks have paid

    SpinExtras& extras() const { return *_extras; }

    // For parts
    virtual void pressSpin() = 0; // like a press on the spin button
    virtual void stopAutoSpins() = 0; // a running spin isn't interrupted
    virtual void enableBetSpinControls() = 0;
    virtual void disableBetSpinControls() = 0;
    // Pauses the game while a part shows something. `show` must call `over` at the end. Template machines enter the state `name`
    // meanwhile.
    virtual void waitFor(const char* name, const std::function<void(Callback<> over)>& show) = 0;
    virtual void comeToRest() = 0; // the last win counts as seen, so that MachinePart::rests() is called
    virtual void displayFirstPlace(double winnings); // the player has won a tournament
    void startProcessingActions(); // plays back what the other players at the bank do
    void pauseProcessingActions();

    std::span<const Ref<MachinePart>> parts() const { return _parts; } // first those of its kind, then those of all machines
    template <class M, class... A> void tell(M moment, A... how) const // calls a function of all parts: tell(&MachinePart::rests)
    {
        for (const auto& part : parts())
            ((*part).*moment)(how...);
    }

    std::optional<int32_t> showBeforeWin() const; // see MachinePart::showsBeforeWin()

protected:
    void postConstruct() override;
    void onAddedToStage() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void onMediatorRemove() override;

    // For the kinds of machines, in the order of the calls.
    virtual void addParts() { } // calls add<P>(*this) for its own parts
    virtual void registerButtons() = 0;
    virtual void begin() = 0; // all parts are set up
    virtual void stopSpins() = 0; // cancels automatic and free spins that would follow

    template <class P, class M> Ref<P> add(M& machine)
    {
        Ref<P> part = _injector->make<P>(machine);
        _parts.push_back(part);
        return part;
    }
    bool isSetUp() const { return _isSetUp; }
    bool hearsKeys() const; // the player isn't typing, and has not switched keys off
    bool isSplashShown() const;
    void soundOnHover(std::string_view button, const char* sound);

    Inject<Injector> _injector;
    Inject<service::ISlotsService> _service;

private:
    void setUp();
    void hideTable();
    void removeView();
    void stopProcessingActions();

    std::vector<Ref<MachinePart>> _parts;
    Ref<SpinExtras> _extras;
    const display::DisplayObject* _hovered = nullptr; // only compared, never dereferenced
    Call _keepAlive, _loadSamples, _actionTicks;
    bool _isSetUp = false;
    bool _hasLeftLobby = false; // before the machine began to load

    Inject<MachineParts> _otherParts;
    Inject<games::LeaveQuestion> _leaveQuestion;
    Inject<model::ActionModel> _actions;
    Inject<model::ConsoleModel> _console;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::SlotsBankModel> _bank;
    Inject<model::VersionModel> _version;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<view::ViewLayerManager> _layers;
    Inject<service::IStatsController> _stats;
    Inject<BaseSignal> _themeEntered{"SlotsThemeEnteredSignal"}, _hideLoading{"HideLoadingViewSignal"},
        _loadingShown{"LoadingViewLoadedSignal"}, _nextAction{"ProcessNextActionSignal"}, _startActions{"StartProcessingActions"},
        _stopActions{"StopProcessingActions"};
};

}
