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

// What a result is made of, and how the reels come to it.
struct ReelStop {
    using Window = data::betable::SlotsBetResponse::Window;
    const data::betable::SlotsBetResponse& spin;
    bool isQuick = false; // all at once
    bool allowAnticipation = true;
    const Window* other = nullptr; // than the answer's
    const Window& window() const { return other ? *other : spin.window; }
};

// The reels of a slot machine. A layout names the kind as its data "reelEngine" and tunes it; the machine's view gives it the
// rest, then starts and stops it. What happens on the reels is told by signals (ReelSignals.h).
class ReelEngine : public Scoped, public dataModel::IDataModel, public Animatable {
public:
    using Symbol = dataModel::spec::Symbol;
    using SlotMachineSpec = dataModel::spec::SlotMachineSpec;
    using Outcomes = std::vector<Ref<const data::betable::SlotsOutcome>>;

    // How the machine feels; keys of the layout.
    double defaultSpinTime = 1; // seconds until the first try to stop
    double msBetweenReelStops = 500, msBetweenFreeSpins = 500;
    int32_t symbolWidth = 135, symbolHeight = 135; // of a cell
    double symbolScale = 1;
    int32_t hGap = 0, vGap = 0;
    std::vector<int32_t> columnHeights; // rows on each reel; as the machine says if there are none
    bool enableFakeAnticipation = false;
    std::string symbolSortTieBreaker = "size"; // or "top", "bottom": which of two symbols is drawn over the other
    std::string bonusSymbolName, scatterSymbolName;

    // In this order, before anything else.
    struct Place {
        view::BaseView& view;
        std::vector<display::Container*> clips; // for each reel set
        double windowHeight; // in points
    };
    void initialize(const Place&);
    void setSpec(const SlotMachineSpec&);
    void setScriptEngine(dataModel::scriptEngine::ScriptEngine*);

    enum State { REEL_STATE_STOPPED, REEL_STATE_SPINNING, REEL_STATE_STOPPING };
    State reelState() const { return _state; }
    virtual void spin();
    void onSymbolsHit(const data::betable::SlotsBetResponse&); // the machine is about to stop on it
    virtual void stop(const ReelStop&) = 0;
    virtual void setReels(const ReelStop::Window&) { } // at once, without motion
    virtual void hideReels() { }
    void pause();
    void resume();
    void advanceTime(double) override { }

    void setReelSet(int index); // free spins may turn other strips
    virtual bool isGrid() const { return false; } // each cell is a reel of its own, three to a row
    int numReels() const { return _reelSets.empty() ? 0 : int(_reelSets[size_t(_reelSet)].size()); }
    void setSymbolSetIndex(int index, bool clearCurrentSymbols = false);
    virtual void refreshReels() { } // what is seen wears the art that new symbols would get now

    // What is seen in a cell. A tall symbol is there in each of its rows.
    virtual BaseSymbol* getVisibleSymbolDisplayObject(int reel, int row) const = 0;
    virtual void replaceVisibleSymbolDisplayObject(Ref<BaseSymbol>) { }
    Ref<BaseSymbol> makeSymbolDisplayObject(const std::string& symbol, int reel = -1, bool usePaytableImage = false);
    Ref<BaseSymbol> getSymbolDisplayObject(
        const std::string& symbol, int reel = -1); // one that isn't needed at the moment, else new
    Point centreOf(int reel, int row) const;

    void animateSymbol(BaseSymbol&, const std::string& animation = {});
    void stopAllAnimationSymbols();
    // Whether a cell of the result takes part in a win.
    bool isSymbolInOutcomes(int reel, int row) const;
    static void describe(Describe<ReelEngine>&);

protected:
    void disposing() override;

    // For the kinds of reels.
    virtual SymbolPool::MakeEmpty symbolMaker() const;
    virtual Ref<display::DisplayObject> makeSymbolImage(const Symbol&, int reel, bool usePaytableImage); // reel -1: for none
    virtual void onSpecSet() { } // the strips are there
    virtual void onReelSet(int /*before*/) { }
    virtual void onSymbolSet(bool /*clear*/) { }
    virtual void findSymbolNames(); // of what starts free spins and bonus games, unless the layout names them
    virtual display::Container& getClipContainer(int reelSet, int reel) const;
    virtual void insertSymbolAtPosition(Ref<BaseSymbol>, int /*reel*/, int /*row*/, double /*fade*/) { }
    virtual void replaceVisibleSymbol(const Symbol&, const Symbol&, int /*reel*/) { }
    virtual void animateVisibleSymbolsByName(const std::vector<std::string>&, const std::string&, int /*reel*/) { }
    virtual void hideSymbolsOnReel(int /*reel*/, double /*seconds*/) { }
    virtual bool isBelow(const BaseSymbol&, const BaseSymbol&) const; // in the order of drawing
    void sortClip(display::Container&) const;
    virtual double windowOffset(int reel) const; // rows by which a window cuts its top
    int rows(int reel) const { return columnHeights[size_t(reel)]; }
    const Symbol* symbolNamed(std::string_view name) const { return _spec->getSymbolByName(name); }

    // In the order in which a spin tells them.
    void onReelsStarted();
    void onReelStopped(int reel);
    void onSymbolStopped(BaseSymbol&, int reel, int row);
    void onSymbolMatched(BaseSymbol&);
    void onReelsStopped(const Outcomes* = nullptr); // with them scripts hear whether they win
    void take(const ReelStop&);
    void calm(BaseSymbol&); // it plays no animation any more
    static const std::string* cell(const ReelStop::Window&, int reel, int row); // none outside

    void become(State);

    Ref<const SlotMachineSpec> _spec;
    std::vector<dataModel::spec::ReelSet> _reelSets;
    int _reelSet = 0;
    double _windowHeight = 0;
    Ref<const data::betable::SlotsBetResponse> _result; // that the reels stop on
    ReelStop::Window _landing; // what they show then
    std::unique_ptr<SymbolPool> _pool;
    Ref<processes::MiniProcessManager> _reelClock, _symbolClock;
    Weak<view::BaseView> _view;
    Inject<Random> _random;

private:
    State _state = REEL_STATE_STOPPED;
    struct Moving {
        Weak<BaseSymbol> symbol;
        Ref<Animation> tween; // of a symbol that brings its own movement, else it plays an animation of the layout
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
    std::vector<Weak<display::DisplayObject>> _styles; // that the script has placed

    Inject<processes::ProcessManager> _processes;
    Inject<BaseSignal> _reelsStarted{"SlotsReelsStarted"}, _reelStopped{"SlotsReelStopped"}, _reelsStopped{"SlotsReelsStopped"};
    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
};

}
