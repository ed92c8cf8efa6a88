#include "reels/DropReel.h"
#include "animations/AnimationUtil.h"
#include "base/Random.h"
#include "display/Container.h"
#include "reflect/Describe.h"

namespace util {

namespace {

constexpr double quickFall = 0.2; // a quick stop starts symbols with the speed that they gain in this time, seconds
constexpr double outOfView = 1.5, bottomless = 2; // window heights: y at which symbols are removed, and their floor
constexpr int needed = 3; // symbols of one kind that start free spins or a bonus game

}

SymbolPool::MakeEmpty DropReel::symbolMaker() const
{
    return []() -> Ref<BaseSymbol> { return make<DropSymbol>(); };
}

void DropReel::onSpecSet()
{
    setReels(firstWindow());
}

ReelStop::Window DropReel::firstWindow() const
{
    const auto& reels = _reelSets.front();
    ReelStop::Window window;
    for (int row = 0; row < std::ranges::max(columnHeights); ++row) {
        auto& names = window.emplace_back();
        for (const auto& reel : reels)
            names.push_back(reel.symbols[size_t(_random->whole(0, int64_t(reel.symbols.size()) - 1))]->name);
    }
    return window;
}

void DropReel::disposing()
{
    for (Symbols* symbols : {&_added, &_old}) {
        for (const auto& symbol : std::exchange(*symbols, {}))
            symbol->dispose();
    }
    ReelEngine::disposing();
}

void DropReel::onReelSet(int)
{
    setReels(ReelStop::Window(_window));
}

void DropReel::onSymbolSet(bool clear)
{
    if (clear)
        setReels(ReelStop::Window(_window));
}

bool DropReel::isBelow(const BaseSymbol& one, const BaseSymbol& other) const
{
    const bool isStuck = static_cast<const DropSymbol&>(one).isStuck,
               isOtherStuck = static_cast<const DropSymbol&>(other).isStuck;
    return isStuck == isOtherStuck ? ReelEngine::isBelow(one, other) : isOtherStuck;
}

// Cells

DropSymbol* DropReel::find(int reel, int row) const
{
    auto found = std::ranges::find_if(_added, [&](const auto& each) { return each->reelIndex == reel && each->rowIndex == row; });
    return found == _added.end() ? nullptr : found->get();
}

BaseSymbol* DropReel::getVisibleSymbolDisplayObject(int reel, int row) const
{
    return find(reel, row);
}

void DropReel::replaceVisibleSymbolDisplayObject(Ref<BaseSymbol> symbol)
{
    const Ref<DropSymbol> next = dynamic_cast<DropSymbol*>(symbol.get());
    for (Ref<DropSymbol>& shown : _added) {
        if (!next || shown == next || shown->reelIndex != next->reelIndex || shown->rowIndex != next->rowIndex)
            continue;
        next->setX(shown->x());
        next->setY(shown->y());
        next->floor = shown->floor;
        if (display::Container* clip = shown->parent())
            clip->addChildAt(next, clip->childIndex(*shown));
        giveBack(std::exchange(shown, next));
    }
}

void DropReel::giveBack(const Ref<DropSymbol>& symbol)
{
    calm(*symbol);
    _pool->give(symbol);
}

void DropReel::giveBack(Symbols& symbols)
{
    for (const auto& symbol : std::exchange(symbols, {}))
        giveBack(symbol);
}

// The lower rows fall first, and each reel after its neighbour.
double DropReel::delayOf(const DropSymbol& symbol) const
{
    auto about = [this](double variance) { return variance * (2 * _random->uniform() - 1); };
    return std::max(0.,
        symbol.reelIndex * reelDelayMultiplier + about(reelDelayVariance) + (2 - symbol.rowIndex) * symbolDelayMulitplier
            + about(symbolDelayVariance));
}

int DropReel::calcSubSymbolIndex(const Symbol& symbol, int reel, int row) const
{
    const int height = int(_window.size());
    int above = 0;
    while (symbol.height > 1 && above < height - 1) {
        const std::string* name = cell(_window, reel, (row + height - 1 - above) % height);
        if (!name || *name != symbol.name)
            break;
        ++above;
    }
    return above;
}

void DropReel::positionSymbols(DropSymbol::State state, bool isQuick)
{
    for (int row = 0; row < int(_window.size()); ++row) {
        for (int reel = 0; reel < numReels(); ++reel) {
            const std::string* name = cell(_window, reel, row);
            const Symbol* symbol = name && row < rows(reel) && !find(reel, row) ? symbolNamed(*name) : nullptr;
            if (!symbol)
                continue;
            const int above = calcSubSymbolIndex(*symbol, reel, row);
            if (above > 0 && row > 0)
                continue; // it belongs to the tall symbol above
            const Ref<BaseSymbol> taken = _pool->take(*symbol, reel);
            if (!taken)
                continue;
            auto& added = static_cast<DropSymbol&>(*taken);
            added.symbolSubIndex = above;
            positionSymbol(added, reel, row, state, isQuick);
            _added.push_back(&added);
            getClipContainer(_reelSet, reel).addChild(taken);
        }
    }
    sortClip(getClipContainer(_reelSet, 0));
}

void DropReel::positionSymbol(DropSymbol& symbol, int reel, int row, DropSymbol::State state, bool isQuick)
{
    symbol.reelIndex = reel;
    symbol.rowIndex = symbol.symbolIndex = row;
    const Point centre = centreOf(reel, row);
    symbol.floor = centre.y;
    symbol.delay = delayOf(symbol);
    symbol.gravity = gravity;
    symbol.maxVelocity = maxVelocity;
    symbol.bounciness = bouncieness;
    symbol.bounceThreshold = bounceThreshold;
    symbol.rotationRate = symbol.velocity = 0;
    symbol.symbolState = state;
    symbol.stopState = DropSymbol::SYMBOL_STATE_STOPPED;
    symbol.anticipating = symbol.showAnticipationSparkle = symbol.isStuck = false;

    double height = 0; // above its cell
    if (state == DropSymbol::SYMBOL_STATE_DROPPING) {
        symbol.isStuck = isKept(symbol) && symbol.spec->sticky;
        symbol.velocity = isQuick ? quickFall * gravity : initialVelocity;
        if (isQuick)
            symbol.delay = 0;
        else
            height = dropHeightMulitplier * _windowHeight;
    }
    symbol.setX(centre.x);
    symbol.setY(centre.y - height);
    symbol.setRotation(0);
    symbol.setScaleX(1);
    symbol.setScaleY(1);
    symbol.setAlpha(1);
}

void DropReel::setReels(const ReelStop::Window& window)
{
    _window = window;
    _result = nullptr;
    _isLanding = false;
    giveBack(_added);
    giveBack(_old);
    findSymbolNames();
    become(REEL_STATE_STOPPED);
    positionSymbols(DropSymbol::SYMBOL_STATE_STOPPED);
}

// Falling

void DropReel::fallOut(DropSymbol& symbol)
{
    if (symbol.y() >= symbol.floor)
        symbol.delay = delayOf(symbol);
    symbol.floor = bottomless * _windowHeight;
    symbol.symbolState = DropSymbol::SYMBOL_STATE_DROPPING;
    symbol.stopState = DropSymbol::SYMBOL_STATE_STOPPED;
}

void DropReel::spin()
{
    ReelEngine::spin();
    _isLanding = false;
    giveBack(_old);
    for (const auto& symbol : std::exchange(_added, {})) {
        if (symbol->sticky()) {
            symbol->anticipating = false;
            _added.push_back(symbol);
            continue;
        }
        fallOut(*symbol);
        symbol->rotationRate = fallRotationRateVariance * (2 * _random->uniform() - 1);
        _old.push_back(symbol);
    }
    onReelsStarted();
}

void DropReel::hideReels()
{
    giveBack(_old);
    _old = std::exchange(_added, {});
    for (const auto& symbol : _old)
        fallOut(*symbol);
}

void DropReel::stop(const ReelStop& stop)
{
    // The reels have already landed on this result: a second tap must not drop the symbols again.
    const bool hasLanded = !_isLanding && reelState() != REEL_STATE_SPINNING && _result.get() == &stop.spin;
    if (stop.isQuick && hasLanded && _window == stop.window())
        return;
    take(stop);
    _window = stop.window();
    become(REEL_STATE_STOPPING);
    if (stop.isQuick) {
        giveBack(_old);
        Symbols dropped;
        for (const auto& symbol : std::exchange(_added, {})) {
            const bool stays = symbol->sticky() && symbol->symbolState != DropSymbol::SYMBOL_STATE_DROPPING;
            (stays ? _added : dropped).push_back(symbol);
        }
        giveBack(dropped);
        become(REEL_STATE_STOPPED);
    }
    positionSymbols(DropSymbol::SYMBOL_STATE_DROPPING, stop.isQuick);
    _isLanding = true;
    if (!stop.isQuick) {
        anticipate(bonusSymbolName);
        anticipate(scatterSymbolName);
    }
}

void DropReel::advanceTime(double seconds)
{
    // By index: a listener of land() may stop the reels at once, which changes _added.
    for (size_t at = 0; at < _added.size(); ++at) {
        const Ref<DropSymbol> symbol = _added[at];
        if (symbol->advance(seconds))
            land(*symbol);
    }
    std::erase_if(_old, [&](const auto& symbol) {
        symbol->advance(seconds);
        const bool isGone = symbol->y() >= outOfView * _windowHeight;
        if (isGone)
            giveBack(symbol);
        return isGone;
    });
    if (_isLanding
        && std::ranges::none_of(_added, [](const auto& each) { return each->symbolState == DropSymbol::SYMBOL_STATE_DROPPING; }))
        allLanded();
}

// Landing

void DropReel::land(DropSymbol& symbol)
{
    const int reel = symbol.reelIndex;
    onSymbolStopped(symbol, reel, symbol.rowIndex);
    auto isStillOnItsWay
        = [reel](const auto& each) { return each->reelIndex == reel && each->symbolState == DropSymbol::SYMBOL_STATE_DROPPING; };
    if (std::ranges::none_of(_added, isStillOnItsWay))
        _reelStopped->dispatch(reel);
}

void DropReel::allLanded()
{
    _isLanding = false;
    onReelsStopped();
    for (const auto& symbol : Symbols(_added)) {
        if (!isKept(*symbol) && hasWon(*symbol)) {
            _symbolMatched->dispatch(*symbol);
            onSymbolMatched(*symbol);
            letGo(*symbol);
        } else if (symbol->sticky() && symbol->stopState != DropSymbol::SYMBOL_STATE_STUCK) {
            if (symbol->rests())
                symbol->symbolState = DropSymbol::SYMBOL_STATE_STUCK;
            symbol->stopState = DropSymbol::SYMBOL_STATE_STUCK;
            animations::AnimationUtil::animate(symbol->childAt(0), "sticky");
        }
    }
}

// Whether the server keeps this symbol in its cell.
bool DropReel::isKept(const DropSymbol& symbol) const
{
    const std::string* kept = cell(stuckSymbols, symbol.reelIndex, symbol.rowIndex);
    return kept && *kept == symbol.spec->name;
}

bool DropReel::hasWon(const DropSymbol& symbol) const
{
    const int end = symbol.rowIndex + std::max(1, symbol.spec->height - symbol.symbolSubIndex);
    for (int row = symbol.rowIndex; row < end; ++row) {
        if (isSymbolInOutcomes(symbol.reelIndex, row))
            return true;
    }
    return false;
}

void DropReel::letGo(DropSymbol& symbol)
{
    if (!symbol.sticky())
        return;
    animations::AnimationUtil::animate(symbol.childAt(0), "unsticky");
    symbol.isStuck = false;
}

void DropReel::clearStickSymbol()
{
    for (const Symbols* symbols : {&_added, &_old}) {
        for (const auto& symbol : *symbols)
            letGo(*symbol);
    }
}

// Anticipation

// When two symbols of this name are in the result, every further reel that can show one lands later, until the third has come.
void DropReel::anticipate(const std::string& name)
{
    const auto& reels = _reelSets[size_t(_reelSet)];
    int count = 0;
    for (int reel = 0; reel < numReels() && !name.empty() && count < needed; ++reel) {
        const int before = count;
        for (int row = 0; row < int(_window.size()); ++row) {
            const std::string* shown = cell(_window, reel, row);
            count += shown && *shown == name;
        }
        const bool isAwaited = count >= needed ? before > 0 : before == needed - 1;
        const DropSymbol* top = find(reel, 0);
        if (isAwaited && reels[size_t(reel)].countSymbolsByName(name) && !(top && top->anticipating))
            makeWait(reel, name);
    }
}

void DropReel::makeWait(int reel, const std::string& name)
{
    const int last = int(_window.size()) - 1;
    for (const auto& symbol : _added) {
        if (symbol->reelIndex == reel) {
            symbol->delay += anticipationPreDelay + (last - symbol->rowIndex) * anticipationSymbolDelay;
            symbol->anticipating = true;
        } else if (symbol->reelIndex > reel) {
            symbol->delay += anticipationPreDelay + last * anticipationSymbolDelay + anticipationPostDelay;
        }
        if (symbol->spec->name == name)
            symbol->showAnticipationSparkle = true;
    }
}

void DropReel::describe(Describe<DropReel>& c)
{
    using T = DropReel;
    c.base<ReelEngine>();
    c.fields<&T::gravity, &T::initialVelocity, &T::maxVelocity, &T::bouncieness, &T::bounceThreshold,
        &T::fallRotationRateVariance, &T::reelDelayMultiplier, &T::reelDelayVariance, &T::symbolDelayMulitplier,
        &T::symbolDelayVariance, &T::dropHeightMulitplier, &T::anticipationPreDelay, &T::anticipationSymbolDelay,
        &T::anticipationPostDelay>();
}

}
