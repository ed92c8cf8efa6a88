#pragma once
#include "animations/AnimationTween.h"
#include "base/Random.h"
#include "core/ProcessManager.h"
#include "machines/SlotMachineSpec.h"
#include "reels/ReelSignals.h"
#include "reels/ScriptEngine.h"
#include "reels/SymbolPool.h"
#include "time/FrameClock.h"

namespace display {
class Container;
}
namespace sounds {
class MiniSoundManager;
}
namespace view {
class BaseView;
}

namespace util {

// The result on which the reels stop, and how they stop.
struct ReelStop {
    using Window = data::betable::SlotsBetResponse::Window;
    const data::betable::SlotsBetResponse& spin;
    bool isQuick = false; // all reels at once
    bool allowAnticipation = true;
    const Window* other = nullptr; // shown instead of the answer's window
    const Window& window() const { return other ? *other : spin.window; }
};

// The reels of a slot machine. A layout chooses the subclass with its data "reelEngine" and sets its fields; the machine's view
// calls initialize() and setSpec(), then spin() and stop(). The signals of ReelSignals.h report what happens on the reels.
class ReelEngine : public Scoped, public dataModel::IDataModel, public Animatable {
public:
    using Symbol = dataModel::spec::Symbol;
    using SlotMachineSpec = dataModel::spec::SlotMachineSpec;
    using Outcomes = std::vector<Ref<const data::betable::SlotsOutcome>>;

    // Set by the layout.
    double defaultSpinTime = 1; // seconds from the start of a spin to the first attempt to stop
    double msBetweenReelStops = 500, msBetweenFreeSpins = 500;
    int32_t symbolWidth = 135, symbolHeight = 135; // size of a cell
    double symbolScale = 1;
    int32_t hGap = 0, vGap = 0;
    std::vector<int32_t> columnHeights; // rows on each reel; default: the window height of the machine's spec
    std::vector<double> columnOffsets; // by reel; the reels at hand don't shift their columns
    bool enableFakeAnticipation = false;
    // Of two overlapping symbols, the larger, the lower or the upper one is drawn on top.
    static constexpr const char *SORT_SIZE = "size", *SORT_TOP_DOWN = "top", *SORT_BOTTOM_UP = "bottom";
    std::string symbolSortTieBreaker = SORT_SIZE;
    std::string bonusSymbolName, scatterSymbolName;

    // Call these first, in this order; the third one only if the layout has a script.
    struct Place {
        view::BaseView& view;
        std::vector<display::Container*> clips; // the containers of the symbols, one for each reel set
        double windowHeight; // in points
    };
    void initialize(const Place&);
    void setSpec(const SlotMachineSpec&);
    void setScriptEngine(dataModel::scriptEngine::ScriptEngine*);
    void setWindowHeight(double height) { _windowHeight = height; } // if another reel set has its own window

    enum State { REEL_STATE_STOPPED, REEL_STATE_SPINNING, REEL_STATE_STOPPING };
    State reelState() const { return _state; }
    virtual void spin();
    void onSymbolsHit(const data::betable::SlotsBetResponse&); // reports the result to the script, just before stop()
    virtual void stop(const ReelStop&) = 0;
    virtual void setReels(const ReelStop::Window&) { } // drop reels: shows a window at once, without motion
    virtual void hideReels() { } // drop reels: lets the symbols fall out of the window
    void pause();
    void resume();
    void advanceTime(double) override { }

    void setReelSet(int index); // free spins may use other strips
    int getReelSetIndex() const { return _reelSet; }
    virtual bool isGrid() const { return false; } // each cell is a reel of its own, three to a row
    int numReels() const { return _reelSets.empty() ? 0 : int(_reelSets[size_t(_reelSet)].size()); }
    void setSymbolSetIndex(int index, bool clearCurrentSymbols = false);
    virtual void refreshReels() { } // drums: redraws visible symbols whose picture has changed

    // The symbol that covers a cell. A tall symbol covers several, but drop reels only find it in its top row.
    virtual BaseSymbol* getVisibleSymbolDisplayObject(int reel, int row) const = 0;
    virtual void replaceVisibleSymbolDisplayObject(Ref<BaseSymbol>) { }
    Ref<BaseSymbol> makeSymbolDisplayObject(const std::string& symbol, int reel = -1, bool usePaytableImage = false);
    Ref<BaseSymbol> getSymbolDisplayObject(const std::string& symbol, int reel = -1); // takes it from the pool if possible
    void returnSymbolDisplayObject(Ref<BaseSymbol>); // to the pool; null is ignored
    const Symbol* getVisibleSymbol(int reel, int row) const; // null: nothing is shown there
    Point centreOf(int reel, int row) const;

    void animateSymbol(BaseSymbol&, const std::string& animation = {});
    void stopAllAnimationSymbols();
    // Whether a cell of the result is part of a win.
    bool isSymbolInOutcomes(int reel, int row) const;
    bool isBonusSymbol(std::string_view name) const { return name == bonusSymbolName; }
    bool isScatterSymbol(std::string_view name) const { return name == scatterSymbolName; }

    // Change cells of drums; other reels ignore them. The two that look for symbols take -1 for all reels.
    virtual void insertSymbolAtPosition(Ref<BaseSymbol>, int /*reel*/, int /*row*/, double /*fade*/) { }
    virtual void replaceVisibleSymbol(const Symbol&, const Symbol&, int /*reel*/) { }
    virtual void animateVisibleSymbolsByName(const std::vector<std::string>&, const std::string&, int /*reel*/) { }
    virtual void hideSymbolsOnReel(int /*reel*/, double /*seconds*/) { }
    static void describe(Describe<ReelEngine>&);

protected:
    void disposing() override;

    // For subclasses.
    virtual SymbolPool::MakeEmpty symbolMaker() const;
    // `reel` is -1 for a symbol that isn't made for the reels.
    virtual Ref<display::DisplayObject> makeSymbolImage(const Symbol&, int reel, bool usePaytableImage);
    virtual void onSpecSet() { } // the strips (_reelSets) are ready
    virtual void onReelSet(int /*before*/) { }
    virtual void onSymbolSet(bool /*clear*/) { }
    virtual void findSymbolNames(); // finds the symbols that start free spins and bonus games, unless the layout names them
    virtual display::Container& getClipContainer(int reelSet, int reel) const;
    virtual bool isBelow(const BaseSymbol&, const BaseSymbol&) const; // drawing order
    void sortClip(display::Container&) const;
    virtual double windowOffset(int reel) const; // part of the top row, in rows, that the window cuts off
    int rows(int reel) const { return columnHeights[size_t(reel)]; }
    const Symbol* symbolNamed(std::string_view name) const { return _spec->getSymbolByName(name); }

    // Subclasses call these in this order during a spin.
    void onReelsStarted();
    void onReelStopped(int reel);
    void onSymbolStopped(BaseSymbol&, int reel, int row);
    void onReelsStopped(const Outcomes* = nullptr); // with outcomes, the script also gets its events for a win or a loss
    void onSymbolMatched(BaseSymbol&);
    void take(const ReelStop&);
    void calm(BaseSymbol&); // stops the symbol's animations
    static const std::string* cell(const ReelStop::Window&, int reel, int row); // null outside of the window

    void become(State);

    Ref<const SlotMachineSpec> _spec;
    std::vector<dataModel::spec::ReelSet> _reelSets;
    int _reelSet = 0;
    double _windowHeight = 0;
    Ref<const data::betable::SlotsBetResponse> _result; // the server's answer for this spin
    ReelStop::Window _landing; // the symbols on which the reels stop
    std::unique_ptr<SymbolPool> _pool;
    Ref<processes::MiniProcessManager> _reelClock, _symbolClock;
    Weak<view::BaseView> _view;
    Inject<Random> _random;

private:
    State _state = REEL_STATE_STOPPED;
    struct Moving {
        Weak<BaseSymbol> symbol;
        Ref<Animation> tween; // null: the symbol plays an animation of the layout
    };
    void stop(const Moving&);
    void learnActions();
    void placeStyle(const dataModel::scriptEngine::SEInstantiateStyleAction&, const dataModel::scriptEngine::Spot&);
    void onScriptEngineFinished();
    void play(const std::string& sound, double volume = -1);

    std::vector<display::Container*> _clips;
    Ref<dataModel::scriptEngine::ScriptEngine> _script;
    std::vector<Moving> _moving;
    std::map<const Symbol*, Ref<const animations::AnimationTween>> _movements;
    std::vector<Weak<display::DisplayObject>> _styles; // placed by the script

    Inject<processes::ProcessManager> _processes;
    Inject<BaseSignal> _reelsStarted{"SlotsReelsStarted"}, _reelStopped{"SlotsReelStopped"}, _reelsStopped{"SlotsReelsStopped"};
    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
};

}
