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

// What every slot machine shows, of whatever kind: reels, what they win, and meters around them. A kind of machine finds its
// reels in its layout and adds what is its own.
class SlotMachineView : public BaseView {
public:
    enum ReelSet { NORMAL_REEL_SET, FREE_SPINS_REEL_SET };
    using Answer = data::betable::SlotsBetResponse;
    using SlotMachineSpec = dataModel::spec::SlotMachineSpec;

    const SlotMachineSpec& spec() const { return *_spec; }
    const std::string& themeName() const { return _spec->theme(); }
    const bool skipSplashScreen;
    double secondsSinceLoadStart() const;

    // What is seen, each with its own part of the view. They are there from layoutComplete() on.
    util::ReelEngine& reelEngine() const { return *_reelEngine; }
    SlotsControls& controls() const { return *_controls; }
    WinDisplay& wins() const { return *_wins; }
    ReelSparkles& sparkles() const { return *_sparkles; }

    // The reels.
    virtual void spin();
    virtual void stopWindow(const Answer&, bool quickStop) = 0;
    int activeReelSetIndex() const { return _activeReelSetIndex; }
    display::Container& clip() const { return *_clips[size_t(_activeReelSetIndex)]; } // the symbols of the set that turns
    ui::controls::LayoutGroup& window() const { return *_window; }
    virtual display::DisplayObject* reelControl(std::string_view id, bool dontWarn = false) const; // of the set that turns

    // What the layout calls the places of the players. Each is a group with a member for every seat, but for the bar of them all.
    struct SeatNames {
        const char *bar, *player, *name, *picture, *balance, *invitation, *result;
        const char* resultPictures[5]; // by SpinAction's results; the first is drawn by the reels
    };
    virtual const SeatNames& seatNames() const = 0;

    // The clock of all that moves in the machine, which stands still while something else covers it.
    processes::MiniProcessManager& machineClock() const { return *_machineClock; }
    // One of the layout's animations under an id, of which there is one at a time. False when there is none: then complete is not
    // called.
    bool play(const char* id, std::string_view animation, Callback<> complete = {});
    void playSound(std::string_view id) const;
    void playReelStopSound(int reel) const; // from 0 on

protected:
    SlotMachineView(const SlotMachineSpec&, std::string layout, bool skipSplash);
    ~SlotMachineView() override;
    void addedToStage() override;
    void removeFromStage() override;

    // In layoutComplete(): the symbols of each reel set have a container. False when the layout lacks something; then it has
    // failed.
    bool setUpReels(ui::controls::LayoutGroup* window, std::vector<display::Container*> clips);
    virtual Ref<WinDisplay> makeWinDisplay(); // for those who show things in a way of their own
    virtual Ref<SlotsControls> makeControls();
    virtual Ref<ReelSparkles> makeSparkles();
    void useReels(ReelSet); // from now on
    void stop(const util::ReelStop&);
    void pause(); // while something else covers the machine
    void resume();
    processes::MiniProcessManager& spinClock() const { return *_spinClock; } // of what ends with the spin

    const Ref<const SlotMachineSpec> _spec;
    Inject<Injector> _injector;

private:
    void endSpinEffects();

    const double _loadStartTime;
    Ref<processes::MiniProcessManager> _machineClock, _particleClock, _spinClock;
    Ref<util::ReelEngine> _reelEngine;
    Ref<dataModel::SymbolStreakPlayer> _streakPlayer;
    std::vector<display::Container*> _clips; // by reel set
    ui::controls::LayoutGroup* _window = nullptr;
    int _activeReelSetIndex = NORMAL_REEL_SET;

    Ref<SlotsControls> _controls;
    Ref<WinDisplay> _wins;
    Ref<ReelSparkles> _sparkles;

    Inject<processes::ProcessManager> _processes;
};

}
