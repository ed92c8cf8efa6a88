#include "reels/ScriptEngine.h"
#include "base/Error.h"
#include "base/Log.h"
#include "core/ProcessManager.h"
#include "reflect/Describe.h"
#include <algorithm>

namespace dataModel::scriptEngine {

namespace {

constexpr std::string_view any = "*";

int numberIn(const std::string& text, int otherwise = 0)
{
    const double number = readNumber(text);
    return std::isnan(number) ? otherwise : toInt32(number);
}

template <class T> bool passes(const Value& filter, const T& value)
{
    auto isIt = [&](const Value& each) {
        if constexpr (std::is_same_v<T, int>)
            return each.toInt32() == value;
        else
            return each.textOr("") == value;
    };
    if (filter.kind() == Value::Kind::List)
        return std::ranges::any_of(filter.items(), isIt);
    return filter == any || isIt(filter);
}

// None for an invalid expression, which matches nothing.
std::optional<util::Pattern> patternOf(const std::string& expression)
{
    constexpr size_t longest = 200;
    if (expression.empty() || expression.size() > longest)
        return {};
    try {
        return util::Pattern(expression);
    } catch (const DataError& error) {
        log(Level::WARNING, "A reel script looks for " + expression + ": " + error.message());
        return {};
    }
}

}

bool SESymbolHitEvent::isMeant(const Spot& spot) const
{
    return passes(reelSet, spot.reelSet) && passes(symbol, spot.symbol) && passes(reel, spot.reel) && passes(row, spot.row);
}

bool SEReelStoppedEvent::isMeant(const Spot& spot) const
{
    return reel == any || (numberIn(reel) == spot.reel && (reelSet.empty() || reelSet == spot.reelSet));
}

std::vector<Spot> SEReelSetCondition::spotsIn(const Window&, const std::string& current) const
{
    return reelSet == any || reelSet == current ? std::vector<Spot>{{}} : std::vector<Spot>();
}

void SESymbolAtCondition::init()
{
    _pattern = patternOf(symbol);
}

std::vector<Spot> SESymbolAtCondition::spotsIn(const Window& window, const std::string&) const
{
    std::vector<Spot> spots;
    for (size_t y = 0; _pattern && y < window.size(); ++y) {
        for (size_t x = 0; x < window[y].size(); ++x) {
            const bool isInRange = (row == any || numberIn(row) == int(y)) && (reel == any || numberIn(reel) == int(x));
            if (isInRange && _pattern->isFoundIn(window[y][x]))
                spots.push_back({.symbol = symbol, .reel = int(x), .row = int(y)});
        }
    }
    return spots;
}

void SEPairCheckCondition::init()
{
    _first = patternOf(firstSymbol);
    _second = patternOf(secondSymbol);
}

std::vector<Spot> SEPairCheckCondition::spotsIf(bool areBothThere, const Window& window) const
{
    const size_t at = size_t(numberIn(row));
    if (firstSymbol.empty() || secondSymbol.empty() || at >= window.size())
        return {};
    auto isThere = [&](const auto& pattern) { // also finds "Wild_" + name, which counts as the symbol
        return pattern && std::ranges::any_of(window[at], [&](const std::string& name) { return pattern->isFoundIn(name); });
    };
    const bool are = isThere(_first) && isThere(_second);
    return are == areBothThere ? std::vector<Spot>{{.row = int(at)}} : std::vector<Spot>();
}

std::vector<Spot> SEPairCheckCondition::spotsIn(const Window& window, const std::string&) const
{
    return spotsIf(true, window);
}

std::vector<Spot> SEPairNotMatchedCondition::spotsIn(const Window& window, const std::string&) const
{
    return spotsIf(false, window);
}

// The engine

void ScriptEngine::init(processes::BaseProcessManager& clock, validator::IEvaluator& layout)
{
    _clock = &clock;
    _layout = &layout;
    registerActionFunction<SEFinishAction>([](const SEFinishAction&, const Spot&) {});
    for (const auto& rule : rules) {
        if (rule->when)
            rule->when->init();
    }
}

void ScriptEngine::raise(const SEEvents& events, const Spot& spot)
{
    _layout->setVariable("reelSet", spot.reelSet); // the layout can use them too, also without any event
    if (spot.reel >= 0)
        _layout->setVariable("reel", spot.reel);
    if (spot.row >= 0) {
        _layout->setVariable("row", spot.row);
        _layout->setVariable("symbol", spot.symbol);
    }
    for (const auto& event : events) {
        if (event->isMeant(spot) && (event->when.empty() || _layout->evaluate("(" + event->when + ")").truth()))
            start(event->what, spot);
    }
}

void ScriptEngine::reelsStarted()
{
    for (const auto& event : reelsStartedEvents)
        start(event->what, {});
}

bool ScriptEngine::runRules(std::string_view phase, const std::string& reelSet, const Window& window)
{
    for (const auto& rule : rules) {
        if (rule->phase != phase || !rule->when)
            continue;
        const bool ends
            = std::ranges::any_of(rule->what, [](const auto& each) { return &each->exactClass() == &classOf<SEFinishAction>(); });
        for (Spot& spot : rule->when->spotsIn(window, reelSet)) {
            spot.reelSet = reelSet;
            _running += ends; // a rule without SEFinishAction is not waited for: it would block the machine forever
            start(rule->what, spot);
        }
    }
    return _running > 0;
}

void ScriptEngine::ignoreOutstandingRules()
{
    _running = 0;
    ++_spin;
}

// All actions start together, each after its own delay.
void ScriptEngine::start(const SEActions& actions, const Spot& spot)
{
    for (const auto& action : actions) {
        auto performer = _performers.find(&action->exactClass());
        if (performer == _performers.end())
            continue;
        Spot place = spot;
        if (action->reel != "{reel}")
            place.reel = numberIn(action->reel);
        if (action->row != "{row}")
            place.row = numberIn(action->row);
        const bool isEnd = performer->first == &classOf<SEFinishAction>();
        _clock->clock().after(
            std::max(action->delay, leastDelay), bind([this, action, place, isEnd, spin = _spin, perform = &performer->second] {
                (*perform)(*action, place);
                if (isEnd)
                    finished(spin);
            }));
    }
}

void ScriptEngine::finished(int spin)
{
    if (spin == _spin && _running > 0 && --_running == 0)
        finishedSignal.dispatch();
}

// Descriptions

void SEAction::describe(Describe<SEAction>& c)
{
    c.fields<&SEAction::reel, &SEAction::row, &SEAction::delay>();
}

#define DESCRIBE(Name, Base, ...)                                                                                                \
    void Name::describe(Describe<Name>& c)                                                                                       \
    {                                                                                                                            \
        c.base<Base>();                                                                                                          \
        __VA_ARGS__;                                                                                                             \
    }

DESCRIBE(SEPlaySoundAction, SEAction, c.field<&SEPlaySoundAction::sound>())
DESCRIBE(SEPlayMusicAction, SEAction, c.field<&SEPlayMusicAction::music>())
DESCRIBE(SEPlayAnimationAction, SEAction, c.field<&SEPlayAnimationAction::animation>())
DESCRIBE(SEAnimateSymbolAction, SEAction, c.field<&SEAnimateSymbolAction::animation>())
DESCRIBE(SEAnimateVisibleSymbolByNameAction, SEAnimateSymbolAction, c.field<&SEAnimateVisibleSymbolByNameAction::symbol>())
DESCRIBE(
    SEInstantiateSymbolAction, SEAction, c.fields<&SEInstantiateSymbolAction::symbol, &SEInstantiateSymbolAction::fadeDuration>())
DESCRIBE(SEInstantiateStyleAction, SEAction,
    c.fields<&SEInstantiateStyleAction::style, &SEInstantiateStyleAction::animation, &SEInstantiateStyleAction::parent,
        &SEInstantiateStyleAction::fadeInDuration>())
DESCRIBE(SEHideAllSymbolsOnReelAction, SEAction, c.field<&SEHideAllSymbolsOnReelAction::duration>())
DESCRIBE(SEReplaceVisibleSymbolAction, SEAction,
    c.fields<&SEReplaceVisibleSymbolAction::symbol, &SEReplaceVisibleSymbolAction::replacement>())
DESCRIBE(SESetContextValueAction, SEAction, c.field<&SESetContextValueAction::context>())
DESCRIBE(SEModifyControlAction, SEAction, c.fields<&SEModifyControlAction::id, &SEModifyControlAction::properties>())
DESCRIBE(SEKeepReelsSpinningAction, SEAction)
DESCRIBE(SELetReelsStopAction, SEAction)
DESCRIBE(SEFinishAction, SEAction)

void SEEvent::describe(Describe<SEEvent>& c)
{
    c.fields<&SEEvent::name, &SEEvent::what, &SEEvent::when>();
}

DESCRIBE(SESymbolHitEvent, SEEvent,
    c.fields<&SESymbolHitEvent::reelSet, &SESymbolHitEvent::symbol, &SESymbolHitEvent::reel, &SESymbolHitEvent::row>())
DESCRIBE(SESymbolStoppedEvent, SESymbolHitEvent)
DESCRIBE(SEReelStoppedEvent, SEEvent, c.fields<&SEReelStoppedEvent::reel, &SEReelStoppedEvent::reelSet>())
DESCRIBE(SEReelsStartedEvent, SEEvent)
DESCRIBE(SEAllReelsStoppedEvent, SEEvent)
DESCRIBE(SEAllReelsStoppedWin, SEEvent)

void SECondition::describe(Describe<SECondition>&) { }

DESCRIBE(SETrueCondition, SECondition)
DESCRIBE(SEReelSetCondition, SECondition, c.field<&SEReelSetCondition::reelSet>())
DESCRIBE(SESymbolAtCondition, SECondition,
    c.fields<&SESymbolAtCondition::symbol, &SESymbolAtCondition::reel, &SESymbolAtCondition::row>())
DESCRIBE(SEPairCheckCondition, SECondition,
    c.fields<&SEPairCheckCondition::firstSymbol, &SEPairCheckCondition::secondSymbol, &SEPairCheckCondition::row,
        &SEPairCheckCondition::reel>())
DESCRIBE(SEPairNotMatchedCondition, SEPairCheckCondition)

#undef DESCRIBE

void SERule::describe(Describe<SERule>& c)
{
    c.fields<&SERule::name, &SERule::phase, &SERule::when, &SERule::what>();
}

void ScriptEngine::describe(Describe<ScriptEngine>& c)
{
    using T = ScriptEngine;
    c.fields<&T::symbolHitEvents, &T::symbolStoppedEvents, &T::reelsStartedEvents, &T::reelStoppedEvents,
        &T::allReelsStoppedEvents, &T::allReelsStoppedWinEvents, &T::allReelsStoppedLossEvents, &T::responseReceivedEvents,
        &T::rules>();
}

}
