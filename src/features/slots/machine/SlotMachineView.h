#pragma once
#include "machines/SlotMachineSpec.h"
#include "reels/ReelEngine.h"
#include "view/BaseView.h"

class Injector;
namespace dataModel {
class SymbolStreakPlayer;
}

namespace view {

class ReelSparkles;
class SlotsControls;
class WinDisplay;

// Base of the views of all slot machines: reels, display of the wins, and controls. Subclasses find the reels in their layout.
class SlotMachineView : public BaseView {
public:
    enum ReelSet { NORMAL_REEL_SET, FREE_SPINS_REEL_SET };
    using Answer = data::betable::SlotsBetResponse;
    using SlotMachineSpec = dataModel::spec::SlotMachineSpec;

    const SlotMachineSpec& spec() const { return *_spec; }
    const std::string& themeName() const { return _spec->theme(); }
    const bool skipSplashScreen;
    double secondsSinceLoadStart() const;

    // The parts of the view. They exist from layoutComplete() on.
    util::ReelEngine& reelEngine() const { return *_reelEngine; }
    SlotsControls& controls() const { return *_controls; }
    WinDisplay& wins() const { return *_wins; }
    ReelSparkles& sparkles() const { return *_sparkles; }

    // Reels
    virtual void spin();
    virtual void stopWindow(const Answer&, bool quickStop) = 0;
    void hideReels(); // the symbols leave the window, if the machine's reels can let them fall; also ends the display of wins
    void pauseView(); // while something else covers the machine
    void resumeView();
    int activeReelSetIndex() const { return _activeReelSetIndex; }
    // Contains the symbols of the active reel set.
    display::Container& clip() const { return *_clips[size_t(_activeReelSetIndex)]; }
    ui::controls::LayoutGroup& window() const { return *_window; }
    virtual display::DisplayObject* reelControl(std::string_view id, bool dontWarn = false) const; // of the active reel set

    // The layout's names for the controls of the seats. Each is a group with one control per seat, except `bar`, which contains
    // all.
    struct SeatNames {
        const char *bar, *player, *name, *picture, *balance, *invitation, *result;
        const char* resultPictures[5]; // by SpinAction::Result; for the first one the winning symbol is shown instead
    };
    virtual const SeatNames& seatNames() const = 0;

    // For all animations of the machine. The clock stops while something else covers the machine.
    processes::MiniProcessManager& machineClock() const { return *_machineClock; }
    // Plays an animation of the layout. Only one at a time runs under the same id. Returns false if the layout doesn't have it;
    // then `complete` isn't called.
    bool play(const char* id, std::string_view animation, Callback<> complete = {});
    void playSound(std::string_view id) const;
    void playReelStopSound(int reel) const; // the first reel is 0

protected:
    SlotMachineView(const SlotMachineSpec&, std::string layout, bool skipSplash);
    ~SlotMachineView() override;
    void postConstruct() override;
    void addedToStage() override;
    void removeFromStage() override;

    // Call it in layoutComplete(). `clips` contain the symbols, one for each reel set. Throws a DataError if the layout is
    // incomplete: then the view gives up.
    void setUpReels(ui::controls::LayoutGroup* window, std::vector<display::Container*> clips);
    virtual Ref<WinDisplay> makeWinDisplay(); // override these to use derived classes
    virtual Ref<SlotsControls> makeControls();
    virtual Ref<ReelSparkles> makeSparkles();
    void useReels(ReelSet); // makes this reel set the active one
    void stop(const util::ReelStop&);
    // Its animations are completed when the next spin begins or the reels stop quickly.
    processes::MiniProcessManager& spinClock() const { return *_spinClock; }
    processes::MiniProcessManager& particleClock() const { return *_particleClock; } // layouts name it for their particles

    const Ref<const SlotMachineSpec> _spec;
    Inject<Injector> _injector;

private:
    void endSpinEffects();

    const double _loadStartTime;
    Ref<processes::MiniProcessManager> _machineClock, _particleClock, _spinClock;
    Ref<util::ReelEngine> _reelEngine;
    Ref<dataModel::SymbolStreakPlayer> _streakPlayer;
    std::vector<display::Container*> _clips; // by ReelSet
    ui::controls::LayoutGroup* _window = nullptr;
    int _activeReelSetIndex = NORMAL_REEL_SET;

    Ref<SlotsControls> _controls;
    Ref<WinDisplay> _wins;
    Ref<ReelSparkles> _sparkles;

    Inject<model::IGameSpecs> _specs;
    Inject<processes::ProcessManager> _processes;
};

}
