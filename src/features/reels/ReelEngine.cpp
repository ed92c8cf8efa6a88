#include "reels/ReelEngine.h"
#include "animations/AnimationUtil.h"
#include "base/Log.h"
#include "core/MathUtil.h"
#include "display/Container.h"
#include "reflect/Describe.h"
#include "sounds/SoundManager.h"
#include "view/BaseView.h"

namespace util {

using data::betable::SlotsBetResponse;
using data::betable::SlotsWinData;
using namespace dataModel::scriptEngine;

namespace {

constexpr const char* soundCategory = "game";
constexpr double fileVolume = 0.5; // for sounds given as file paths

}

void ReelEngine::initialize(const Place& place)
{
    _view = &place.view;
    _clips = place.clips;
    _windowHeight = place.windowHeight;
    _reelClock = _processes->createMiniProcessManager("ReelEngine_Reels");
    _symbolClock = _processes->createMiniProcessManager("ReelEngine_Symobls");
    _pool = std::make_unique<SymbolPool>(
        place.view.layout(), symbolScale, symbolMaker(), [this](const Symbol& symbol, int reel, bool usePaytableImage) {
            return makeSymbolImage(symbol, reel, usePaytableImage);
        });
}

Ref<display::DisplayObject> ReelEngine::makeSymbolImage(const Symbol& symbol, int reel, bool usePaytableImage)
{
    return _pool->makeImage(symbol, reel, usePaytableImage);
}

SymbolPool::MakeEmpty ReelEngine::symbolMaker() const
{
    return [] { return make<BaseSymbol>(); };
}

void ReelEngine::setSpec(const SlotMachineSpec& spec)
{
    _spec = &spec;
    XORShift random(*_random);
    _reelSets = spec.makeReels(random);
    columnHeights.resize(spec.numReels(), spec.windowHeight);
    for (int32_t& height : columnHeights)
        height = std::clamp(height, 1, 20);
    onSpecSet();
}

void ReelEngine::setScriptEngine(ScriptEngine* script)
{
    _script = script;
    if (!script)
        return;
    script->init(*_symbolClock, _view->layout());
    learnActions();
    listen(script->finishedSignal, &ReelEngine::onScriptEngineFinished);
}

void ReelEngine::disposing()
{
    stopAllAnimationSymbols();
    if (_pool)
        _pool->clear();
    _reelClock = _symbolClock = nullptr;
    _script = nullptr;
    Scoped::disposing();
}

void ReelEngine::spin()
{
    if (_script)
        _script->ignoreOutstandingRules();
    become(REEL_STATE_SPINNING);
}

void ReelEngine::onSymbolsHit(const SlotsBetResponse& spin)
{
    if (!_script)
        return;
    for (size_t row = 0; row < spin.window.size(); ++row) {
        for (size_t reel = 0; reel < spin.window[row].size(); ++reel)
            _script->raise(_script->symbolHitEvents, {spin.reelSetName, spin.window[row][reel], int(reel), int(row)});
    }
}

void ReelEngine::become(State state)
{
    _state = state;
    _pool->isSpinning = state == REEL_STATE_SPINNING;
}

void ReelEngine::take(const ReelStop& stop)
{
    _result = &stop.spin;
    _landing = stop.window();
}

void ReelEngine::pause()
{
    _reelClock->pause();
    for (const Moving& each : _moving) {
        if (each.tween)
            each.tween->pause();
    }
}

void ReelEngine::resume()
{
    _reelClock->resume();
    for (const Moving& each : _moving) {
        if (each.tween)
            each.tween->play();
    }
}

void ReelEngine::setReelSet(int index)
{
    if (index < 0 || size_t(index) >= _reelSets.size() || index == _reelSet)
        return;
    onReelSet(std::exchange(_reelSet, index));
}

void ReelEngine::setSymbolSetIndex(int index, bool clearCurrentSymbols)
{
    if (index == _pool->symbolSet)
        return;
    _pool->symbolSet = index;
    onSymbolSet(clearCurrentSymbols);
}

void ReelEngine::findSymbolNames()
{
    using namespace dataModel::slots::match;
    auto awaits = [](const auto& entry) {
        const BaseMatch* rule = entry->when.get();
        return dynamic_cast<const ScatterMatch*>(rule) && !dynamic_cast<const BonusMatch*>(rule) && !rule->symbols.empty()
            && rule->symbols.front() == "Scatter";
    };
    if (scatterSymbolName.empty() && std::ranges::any_of(_spec->paytable, awaits))
        scatterSymbolName = "Scatter";
    if (const Symbol* bonus = bonusSymbolName.empty() ? _spec->getBonusSymbol() : nullptr)
        bonusSymbolName = bonus->name;
}

// Geometry

double ReelEngine::windowOffset(int reel) const
{
    const int height = rows(reel);
    return _windowHeight > 0 ? 1 - _windowHeight / (symbolHeight * height + vGap * (height - 1)) : 0;
}

Point ReelEngine::centreOf(int reel, int row) const
{
    return {
        reel * (symbolWidth + hGap) + symbolWidth / 2., (row - windowOffset(reel)) * (symbolHeight + vGap) + symbolHeight / 2.};
}

display::Container& ReelEngine::getClipContainer(int reelSet, int) const
{
    return *_clips[std::min(size_t(reelSet), _clips.size() - 1)];
}

bool ReelEngine::isBelow(const BaseSymbol& one, const BaseSymbol& other) const
{
    if (one.spec->reelSortOrder != other.spec->reelSortOrder)
        return one.spec->reelSortOrder < other.spec->reelSortOrder;
    if (symbolSortTieBreaker == SORT_TOP_DOWN)
        return int(one.y()) < int(other.y());
    if (symbolSortTieBreaker == SORT_BOTTOM_UP)
        return int(one.y()) > int(other.y());
    auto size = [](const BaseSymbol& symbol) { return int(symbol.width()) + int(symbol.height()); };
    return size(one) < size(other);
}

void ReelEngine::sortClip(display::Container& clip) const
{
    clip.sortChildren([this](display::DisplayObject& one, display::DisplayObject& other) {
        auto *symbol = dynamic_cast<BaseSymbol*>(&one), *another = dynamic_cast<BaseSymbol*>(&other);
        return symbol && another ? isBelow(*symbol, *another) : symbol && !another;
    });
}

Ref<BaseSymbol> ReelEngine::makeSymbolDisplayObject(const std::string& name, int reel, bool usePaytableImage)
{
    const Symbol* symbol = symbolNamed(name);
    return symbol ? _pool->makeSymbol(*symbol, reel, usePaytableImage) : nullptr;
}

Ref<BaseSymbol> ReelEngine::getSymbolDisplayObject(const std::string& name, int reel)
{
    const Symbol* symbol = symbolNamed(name);
    return symbol ? _pool->take(*symbol, reel) : nullptr;
}

void ReelEngine::returnSymbolDisplayObject(Ref<BaseSymbol> symbol)
{
    _pool->give(std::move(symbol));
}

const ReelEngine::Symbol* ReelEngine::getVisibleSymbol(int reel, int row) const
{
    const BaseSymbol* shown = getVisibleSymbolDisplayObject(reel, row);
    return shown ? shown->spec : nullptr;
}

// Events of a spin

void ReelEngine::play(const std::string& sound, double volume)
{
    if (!sound.empty() && _view && _view->localSoundManager())
        _view->localSoundManager()->play(sound, soundCategory, volume);
}

void ReelEngine::onReelsStarted()
{
    _reelsStarted->dispatch();
    if (_script)
        _script->reelsStarted();
}

void ReelEngine::onReelStopped(int reel)
{
    _reelStopped->dispatch(reel);
    if (_script)
        _script->raise(_script->reelStoppedEvents, {.reelSet = _result->reelSetName, .reel = reel});
}

void ReelEngine::onSymbolStopped(BaseSymbol& symbol, int reel, int row)
{
    const Symbol& spec = *symbol.spec;
    if (_script)
        _script->raise(_script->symbolStoppedEvents, {_result->reelSetName, spec.name, reel, row});
    _symbolStopped->dispatch(symbol);
    if (spec.animFlags & Symbol::ANIMFLAG_VISIBLE)
        animateSymbol(symbol, "pop");
    play(spec.visibleSound, spec.visibleSound.find('/', 1) != std::string::npos ? fileVolume : -1);
}

void ReelEngine::onSymbolMatched(BaseSymbol& symbol)
{
    if (symbol.spec->animFlags & Symbol::ANIMFLAG_MATCHED)
        animateSymbol(symbol, "match");
    play(symbol.spec->matchedSound);
}

// SlotsReelsStopped is sent when the script's rules have finished: the machine waits for it.
void ReelEngine::onReelsStopped(const Outcomes* outcomes)
{
    if (_script) {
        if (outcomes && !outcomes->empty()) {
            const bool hasWon = std::ranges::any_of(*outcomes, [](const auto& each) { return each->payout > 0; });
            _script->raise(
                hasWon ? _script->allReelsStoppedWinEvents : _script->allReelsStoppedLossEvents, {_result->reelSetName});
        }
        _script->raise(_script->allReelsStoppedEvents, {_result->reelSetName});
    }
    become(REEL_STATE_STOPPED);
    if (!_script || !_script->runRules(SERule::REELS_STOPPED, _result->reelSetName, _result->window))
        onScriptEngineFinished();
}

void ReelEngine::onScriptEngineFinished()
{
    if (_state == REEL_STATE_STOPPED)
        _reelsStopped->dispatchAsync();
}

const std::string* ReelEngine::cell(const ReelStop::Window& window, int reel, int row)
{
    const bool isThere = row >= 0 && size_t(row) < window.size() && reel >= 0 && size_t(reel) < window[size_t(row)].size();
    return isThere ? &window[size_t(row)][size_t(reel)] : nullptr;
}

bool ReelEngine::isSymbolInOutcomes(int reel, int row) const
{
    if (!_result || reel < 0 || reel >= numReels() || row < 0 || row >= rows(reel))
        return false;
    const std::string* shown = cell(_result->window, reel, row);
    return std::ranges::any_of(_result->outcomes, [&](const auto& outcome) {
        const auto* win = outcome->hasWon() ? outcome->win.get() : nullptr;
        if (!win)
            return false;
        if (win->align == SlotsWinData::SCATTER)
            return shown && VectorUtil::has(win->symbols, *shown);
        const auto at = size_t(reel);
        return win->align == SlotsWinData::LEFT && outcome->payline && at < outcome->payline->size()
            && (*outcome->payline)[at] == row && at < win->symbols.size() && at < outcome->symbols.size()
            && VectorUtil::has(win->symbols, outcome->symbols[at]);
    });
}

// Animations

void ReelEngine::animateSymbol(BaseSymbol& symbol, const std::string& animation)
{
    const Symbol& spec = *symbol.spec;
    if (spec.animation.kind() != Value::Kind::Map || !spec.styles.empty()) {
        animations::AnimationUtil::animate(&symbol, animation, {}, true);
        if (std::ranges::none_of(_moving, [&](const Moving& each) { return each.symbol.get() == &symbol; }))
            _moving.push_back({&symbol, nullptr});
        return;
    }
    auto& movement = _movements[&spec];
    if (!movement)
        movement = make<animations::AnimationTween>(spec.animation);
    if (auto tween = movement->createTween(symbol))
        _moving.push_back({&symbol, tween});
    if (spec.popsToFront() && symbol.parent())
        symbol.parent()->setChildIndex(symbol, symbol.parent()->numChildren() - 1);
}

void ReelEngine::stop(const Moving& moving)
{
    if (moving.tween)
        return moving.tween->complete(Animation::Fire);
    BaseSymbol* symbol = moving.symbol.get();
    if (!symbol)
        return;
    animations::AnimationUtil::stop(symbol);
    if ((symbol->spec->animFlags & Symbol::ANIMFLAG_RESET) && !animations::AnimationUtil::animate(symbol, "reset", {}, true))
        log(Level::DEBUG,
            "ReelEngine::stopAllAnimationSymbols(): symbol \"" + symbol->spec->name + "\" does not have \"reset\" animation!");
}

void ReelEngine::calm(BaseSymbol& symbol)
{
    std::vector<Moving> others;
    for (Moving& each : std::exchange(_moving, {})) {
        if (each.symbol.get() == &symbol)
            stop(each);
        else
            others.push_back(std::move(each));
    }
    _moving.insert(_moving.begin(), std::make_move_iterator(others.begin()), std::make_move_iterator(others.end()));
}

void ReelEngine::stopAllAnimationSymbols()
{
    for (const Moving& each : std::exchange(_moving, {}))
        stop(each);
    for (const auto& style : std::exchange(_styles, {})) {
        if (style && _view)
            _view->returnStyleInstance(*style);
    }
}

// Actions of reel scripts

void ReelEngine::learnActions()
{
    ScriptEngine& script = *_script;
    script.registerActionFunction<SEPlaySoundAction>([this](const auto& action, const Spot&) { play(action.sound); });
    script.registerActionFunction<SEPlayMusicAction>(
        [this](const auto& action, const Spot&) { _view->localSoundManager()->playMusicFromList(action.music); });
    script.registerActionFunction<SEAnimateSymbolAction>([this](const auto& action, const Spot& spot) {
        if (BaseSymbol* symbol = getVisibleSymbolDisplayObject(spot.reel, spot.row))
            animateSymbol(*symbol, action.animation);
    });
    script.registerActionFunction<SEAnimateVisibleSymbolByNameAction>([this](const auto& action, const Spot& spot) {
        animateVisibleSymbolsByName(action.symbol, action.animation, spot.reel);
    });
    script.registerActionFunction<SEInstantiateSymbolAction>([this](const auto& action, const Spot& spot) {
        const Symbol* symbol = symbolNamed(action.symbol);
        if (symbol && spot.reel >= 0 && spot.row >= 0)
            insertSymbolAtPosition(_pool->take(*symbol, spot.reel), spot.reel, spot.row, action.fadeDuration);
    });
    script.registerActionFunction<SEInstantiateStyleAction>(
        [this](const auto& action, const Spot& spot) { placeStyle(action, spot); });
    script.registerActionFunction<SEHideAllSymbolsOnReelAction>(
        [this](const auto& action, const Spot& spot) { hideSymbolsOnReel(spot.reel, action.duration); });
    script.registerActionFunction<SEReplaceVisibleSymbolAction>([this](const auto& action, const Spot& spot) {
        const Symbol *old = symbolNamed(action.symbol), *next = symbolNamed(action.replacement);
        if (old && next)
            replaceVisibleSymbol(*old, *next, spot.reel);
    });
    script.registerActionFunction<SESetContextValueAction>(
        [this](const auto& action, const Spot&) { _view->setContextValues(action.context); });
    script.registerActionFunction<SEModifyControlAction>([this](const auto& action, const Spot&) {
        viewLayout::ViewLayout& layout = _view->layout();
        const int members = layout.getControlGroupLength(action.id);
        for (int i = 0; i < std::max(members, 1); ++i) {
            auto* control = members > 0 ? layout.getControlFromGroup(action.id, i) : layout.getControlById(action.id);
            if (control)
                layout.serializer().copyFields(action.properties, *control);
        }
    });
}

void ReelEngine::placeStyle(const SEInstantiateStyleAction& action, const Spot& spot)
{
    auto* parent
        = dynamic_cast<display::Container*>(action.parent.empty() ? nullptr : _view->layout().getControlById(action.parent));
    auto style = _view->instantiateStyle(action.style, parent ? parent : &getClipContainer(_reelSet, std::max(spot.reel, 0)));
    if (!style)
        return;
    if (spot.reel >= 0 && spot.row >= 0) {
        const bool isInDrum = isGrid() && !parent; // the drum's container already stands at its cell
        const Point centre = centreOf(isInDrum ? 0 : spot.reel, spot.row);
        style->setX(centre.x);
        style->setY(centre.y);
    }
    _styles.push_back(style.get());
    if (!action.animation.empty())
        animations::AnimationUtil::animate(style.get(), action.animation);
    if (action.fadeInDuration > 0) {
        const double alpha = style->alpha();
        style->setAlpha(0);
        _symbolClock->tweens.addUntracked(Tween::to(*style, action.fadeInDuration, {{"alpha", alpha}}));
    }
}

void ReelEngine::describe(Describe<ReelEngine>& c)
{
    using T = ReelEngine;
    c.fields<&T::defaultSpinTime, &T::msBetweenReelStops, &T::msBetweenFreeSpins, &T::symbolWidth, &T::symbolHeight,
        &T::symbolScale, &T::hGap, &T::vGap, &T::columnHeights, &T::columnOffsets, &T::enableFakeAnticipation,
        &T::symbolSortTieBreaker, &T::bonusSymbolName, &T::scatterSymbolName>();
}

}
