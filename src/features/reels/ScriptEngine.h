#pragma once
#include "core/Evaluation.h"
#include "core/Pattern.h"
#include "machines/SlotsBetResponse.h"
#include "records/IDataModel.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <map>

namespace processes {
class BaseProcessManager;
}

namespace dataModel::scriptEngine {

using Window = data::betable::SlotsBetResponse::Window;

// The cell in which an event happens; -1: no particular reel or row.
struct Spot {
    std::string reelSet, symbol;
    int reel = -1, row = -1;
};

// An action of a reel script. registerActionFunction() sets the code that performs it, by its exact class.
struct SEAction : Record {
    std::string reel = "{reel}", row = "{row}"; // the event's own cell, or a number
    double delay = 0;
    static void describe(Describe<SEAction>&);
};
using SEActions = std::vector<Ref<const SEAction>>;

struct SEPlaySoundAction : SEAction {
    std::string sound;
    static void describe(Describe<SEPlaySoundAction>&);
};
struct SEPlayMusicAction : SEAction {
    std::string music;
    static void describe(Describe<SEPlayMusicAction>&);
};
struct SEPlayAnimationAction : SEAction { // an animation of the view
    std::string animation;
    static void describe(Describe<SEPlayAnimationAction>&);
};
struct SEAnimateSymbolAction : SEAction {
    std::string animation;
    static void describe(Describe<SEAnimateSymbolAction>&);
};
struct SEAnimateVisibleSymbolByNameAction : SEAnimateSymbolAction {
    std::vector<std::string> symbol;
    static void describe(Describe<SEAnimateVisibleSymbolByNameAction>&);
};
struct SEInstantiateSymbolAction : SEAction {
    std::string symbol;
    double fadeDuration = 0;
    static void describe(Describe<SEInstantiateSymbolAction>&);
};
struct SEInstantiateStyleAction : SEAction {
    std::string style, animation, parent;
    double fadeInDuration = 0;
    static void describe(Describe<SEInstantiateStyleAction>&);
};
struct SEHideAllSymbolsOnReelAction : SEAction {
    double duration = 0;
    static void describe(Describe<SEHideAllSymbolsOnReelAction>&);
};
struct SEReplaceVisibleSymbolAction : SEAction {
    std::string symbol, replacement;
    static void describe(Describe<SEReplaceVisibleSymbolAction>&);
};
struct SESetContextValueAction : SEAction {
    Value context;
    static void describe(Describe<SESetContextValueAction>&);
};
struct SEModifyControlAction : SEAction {
    std::string id;
    Value properties;
    static void describe(Describe<SEModifyControlAction>&);
};
struct SEKeepReelsSpinningAction : SEAction { // until SELetReelsStopAction
    static void describe(Describe<SEKeepReelsSpinningAction>&);
};
struct SELetReelsStopAction : SEAction {
    static void describe(Describe<SELetReelsStopAction>&);
};
struct SEFinishAction : SEAction { // ends a rule: the spin goes on when all rules have ended
    static void describe(Describe<SEFinishAction>&);
};

// Actions that are performed at an event, if isMeant() and `when` allow it.
struct SEEvent : Record {
    std::string name; // for the script's author
    SEActions what;
    std::string when; // an expression; empty: always
    virtual bool isMeant(const Spot&) const { return true; }
    static void describe(Describe<SEEvent>&);
};
struct SESymbolHitEvent : SEEvent {
    Value reelSet, symbol, reel, row; // each "*", a value, or a list of values
    bool isMeant(const Spot&) const override;
    static void describe(Describe<SESymbolHitEvent>&);
};
struct SESymbolStoppedEvent : SESymbolHitEvent {
    static void describe(Describe<SESymbolStoppedEvent>&);
};
struct SEReelStoppedEvent : SEEvent {
    std::string reel, reelSet;
    bool isMeant(const Spot&) const override;
    static void describe(Describe<SEReelStoppedEvent>&);
};
struct SEReelsStartedEvent : SEEvent {
    static void describe(Describe<SEReelsStartedEvent>&);
};
struct SEAllReelsStoppedEvent : SEEvent {
    static void describe(Describe<SEAllReelsStoppedEvent>&);
};
struct SEAllReelsStoppedWin : SEEvent {
    static void describe(Describe<SEAllReelsStoppedWin>&);
};
using SEEvents = std::vector<Ref<const SEEvent>>;

// Finds the cells of a result for which a rule is performed. This base class finds none.
struct SECondition : Record {
    virtual void init() { } // before the first result; compiles the patterns
    virtual std::vector<Spot> spotsIn(const Window&, const std::string& /*reelSet*/) const { return {}; }
    static void describe(Describe<SECondition>&);
};
struct SETrueCondition : SECondition {
    std::vector<Spot> spotsIn(const Window&, const std::string&) const override { return {{}}; }
    static void describe(Describe<SETrueCondition>&);
};
struct SEReelSetCondition : SECondition {
    std::string reelSet;
    std::vector<Spot> spotsIn(const Window&, const std::string&) const override;
    static void describe(Describe<SEReelSetCondition>&);
};
struct SESymbolAtCondition : SECondition { // each cell whose symbol matches
    std::string symbol; // a regular expression
    std::string reel, row; // "*" or a number
    void init() override;
    std::vector<Spot> spotsIn(const Window&, const std::string&) const override;
    static void describe(Describe<SESymbolAtCondition>&);

private:
    std::optional<util::Pattern> _pattern;
};
struct SEPairCheckCondition : SECondition { // both symbols are in the row
    std::string firstSymbol, secondSymbol; // regular expressions
    std::string row, reel; // the whole row counts, whatever `reel` says
    void init() override;
    std::vector<Spot> spotsIn(const Window&, const std::string&) const override;
    static void describe(Describe<SEPairCheckCondition>&);

protected:
    std::vector<Spot> spotsIf(bool areBothThere, const Window&) const;

private:
    std::optional<util::Pattern> _first, _second;
};
struct SEPairNotMatchedCondition : SEPairCheckCondition {
    std::vector<Spot> spotsIn(const Window&, const std::string&) const override;
    static void describe(Describe<SEPairNotMatchedCondition>&);
};

struct SERule : Record {
    std::string name; // for the script's author
    static constexpr const char *RESPONSE_RECEIVED = "phase_response_received", *REELS_STOPPED = "phase_reels_stopped";
    std::string phase = REELS_STOPPED;
    Ref<SECondition> when;
    SEActions what; // performed once for each cell found
    static void describe(Describe<SERule>&);
};

// Performs the script of a layout: sounds, animations and exchanged symbols at certain events, and for results that match a rule.
// It only changes what is shown, never what is won.
class ScriptEngine : public Scoped, public IDataModel {
public:
    SEEvents responseReceivedEvents; // the reels never raise them; a rule can have the phase RESPONSE_RECEIVED
    SEEvents symbolHitEvents, symbolStoppedEvents, reelsStartedEvents, reelStoppedEvents, allReelsStoppedEvents,
        allReelsStoppedWinEvents, allReelsStoppedLossEvents;
    std::vector<Ref<const SERule>> rules;

    void init(processes::BaseProcessManager& clock, validator::IEvaluator& layout); // the clock runs the delays
    template <class A> void registerActionFunction(std::function<void(const A&, const Spot&)> perform)
    {
        _performers[&classOf<A>()] = [perform = std::move(perform)](const SEAction& action, const Spot& spot) {
            perform(static_cast<const A&>(action), spot);
        };
    }

    void raise(const SEEvents&, const Spot&); // performs the events that apply
    void reelsStarted(); // performs all reelsStartedEvents, without conditions
    // True while rules are running that the spin must wait for; finishedSignal reports their end.
    bool runRules(std::string_view phase, const std::string& reelSet, const Window&);
    void ignoreOutstandingRules(); // call it when a new spin begins
    Signal<> finishedSignal;
    static void describe(Describe<ScriptEngine>&);

private:
    using Performer = std::function<void(const SEAction&, const Spot&)>;
    void start(const SEActions&, const Spot&);
    void finished(int spin);

    static constexpr double leastDelay = 0.01; // seconds
    std::map<const Class*, Performer> _performers;
    processes::BaseProcessManager* _clock = nullptr;
    validator::IEvaluator* _layout = nullptr;
    int _running = 0, _spin = 0; // rules of this spin that haven't ended; number of the spin
};

}
