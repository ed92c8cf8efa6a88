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

// A visit to a slot machine of any kind, from the player's coming to his leaving. Its kind says how it is played; its parts do
// the rest, and hear of each moment.
class SlotMachineMediator : public ViewMediatorOf<view::SlotMachineView> {
public:
    using Answer = data::betable::SlotsBetResponse;
    SlotMachineMediator();
    ~SlotMachineMediator() override;

    const dataModel::spec::SlotMachineSpec& spec() const { return view().spec(); }
    bool hasFreeSpins() const;
    Ref<const Answer> answer; // of the last spin; none while the next one waits for its own
    void bookWin(); // the player has seen it, and what his drinks have paid: from now on his balance shows it too

    SpinExtras& extras() const { return *_extras; }

    // What parts may ask for.
    virtual void pressSpin() = 0; // as the player does
    virtual void stopAutoSpins() = 0; // a spin that is under way comes to its end
    virtual void enableBetSpinControls() = 0;
    virtual void disableBetSpinControls() = 0;
    // The game waits while a part shows something, until that calls `over`. Machines with states have one of this name for it.
    virtual void waitFor(const char* name, const std::function<void(Callback<> over)>& show) = 0;
    virtual bool hasGreatWin() const = 0; // by the last spin, and it is still to come over the machine
    virtual void comeToRest() = 0; // when the player has seen all; see MachinePart::rests()
    virtual void displayFirstPlace(double winnings); // of a tournament
    void startProcessingActions(); // what happens to others at the bank
    void pauseProcessingActions();

    std::span<const Ref<MachinePart>> parts() const { return _parts; } // of its kind, and those of other features
    template <class M, class... A> void tell(M moment, A... how) const // all of them: tell(&MachinePart::rests)
    {
        for (const auto& part : parts())
            ((*part).*moment)(how...);
    }

protected:
    void postConstruct() override;
    void onAddedToStage() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void onMediatorRemove() override;

    // What a kind of machine does, in the order of the visit.
    virtual void addParts() { } // its own ones, with add<P>(*this); those of other features follow
    virtual void registerButtons() = 0;
    virtual void begin() = 0; // all parts are set up
    virtual void stopSpins() = 0; // that would follow by themselves

    template <class P, class M> Ref<P> add(M& machine)
    {
        Ref<P> part = _injector->make<P>(machine);
        _parts.push_back(part);
        return part;
    }
    bool isSetUp() const { return _isSetUp; }
    bool hearsKeys() const; // nobody writes, and the player wants them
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
    const display::DisplayObject* _hovered = nullptr; // only to compare
    Call _keepAlive, _loadSamples, _actionTicks;
    bool _isSetUp = false;

    Inject<MachineParts> _otherParts;
    Inject<games::LeaveQuestion> _leaveQuestion;
    Inject<model::ActionModel> _actions;
    Inject<model::ConsoleModel> _console;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::SlotsBankModel> _bank;
    Inject<model::VersionModel> _version;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<view::ViewLayerManager> _layers;
    InjectOptional<service::IStatsController> _stats;
    Inject<BaseSignal> _themeEntered{"SlotsThemeEnteredSignal"}, _hideLoading{"HideLoadingViewSignal"},
        _loadingShown{"LoadingViewLoadedSignal"}, _nextAction{"ProcessNextActionSignal"}, _startActions{"StartProcessingActions"},
        _stopActions{"StopProcessingActions"};
};

}
