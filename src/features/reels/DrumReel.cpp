#include "reels/DrumReel.h"
#include "animations/AnimationUtil.h"
#include "display/Container.h"
#include "display/Quad.h"
#include "reflect/Describe.h"
#include "time/Tween.h"

namespace util {

using dataModel::slots::OriginalWindow;

namespace {

constexpr double betweenQuickStops = 0.02; // seconds
constexpr int untilMatched = 3; // frames between the stop of the last reel and the animation of the winning symbols
constexpr int enough = 3; // symbols of one kind that start free spins or a bonus game
constexpr double fast = 8; // rows a second from which symbols are drawn blurred
constexpr ReelRenderData::State stopped = ReelRenderData::STOPPED;

}

void DrumReel::onSpecSet()
{
    for (const auto& set : _reelSets) {
        auto& drums = _drums.emplace_back();
        for (size_t reel = 0; reel < set.size(); ++reel) {
            const int height = rows(int(reel));
            Drum& drum = drums.emplace_back(Drum{{*_spec, set[reel], height, int(reel)}, {}, {}});
            drum.shown.resize(size_t(drum.data.length()));
            drum.slots.resize(size_t(height + visibleRowCountPadding + 1));
            drum.before = drum.slots;
            drum.data.placeAt(int(_random->whole(0, drum.data.length() - 1)));
        }
    }
    // With columns of different heights, each column needs a mask of its own.
    if (std::ranges::adjacent_find(columnHeights, std::not_equal_to()) != columnHeights.end()) {
        for (size_t set = 0; set < _reelSets.size(); ++set) {
            auto windows = make<display::Container>();
            for (int reel = 0; reel < numReels(); ++reel) {
                const Point top = centreOf(reel, 0);
                auto window = make<display::Quad>(symbolWidth, rows(reel) * symbolHeight + (rows(reel) - 1) * vGap);
                window->setX(top.x - symbolWidth / 2.);
                window->setY(top.y - symbolHeight / 2.);
                windows->addChild(window);
            }
            getClipContainer(int(set), -1).setMask(windows);
        }
    }
    drawAll();
    findSymbolNames();
}

void DrumReel::disposing()
{
    for (auto& set : _drums) {
        for (Drum& drum : set) {
            clearHidden(drum);
            for (auto& symbol : drum.shown) {
                if (symbol)
                    symbol->dispose();
            }
        }
    }
    _drums.clear();
    ReelEngine::disposing();
}

// Writes the visible symbols into the new strips, like a result, so that a change of the reel set isn't seen.
void DrumReel::onReelSet(int before)
{
    for (int reel = 0; reel < numReels(); ++reel) {
        Drum &old = _drums[size_t(before)][size_t(reel)], &next = drums()[size_t(reel)];
        ReelRenderData::Column column;
        for (int row = 0; row < rows(reel); ++row) {
            const Symbol* symbol = old.data.symbolAt(old.data.indexAt(row));
            column.push_back(symbol ? symbol : _spec->symbols.front().get());
        }
        next.data.stopOn(column, true, symbolNamed(blankSymbolName), *_random);
        for (const BaseSymbol* symbol : old.slots) {
            if (!symbol || symbol->rowIndex + symbol->spec->height <= 0 || symbol->rowIndex >= rows(reel))
                continue;
            Ref<BaseSymbol>& shown = next.shown[size_t(next.data.indexAt(symbol->rowIndex))];
            shown = std::exchange(old.shown[size_t(symbol->symbolIndex)], nullptr);
            getClipContainer(_reelSet, reel).addChild(shown);
        }
        for (auto& symbol : old.shown)
            _pool->give(std::exchange(symbol, nullptr));
        clearHidden(old);
        std::ranges::fill(old.slots, nullptr);
    }
    drawAll();
}

void DrumReel::onSymbolSet(bool clear)
{
    if (clear)
        forceRefreshReels();
}

void DrumReel::forceRefreshReels()
{
    for (Drum& drum : drums()) {
        for (auto& symbol : drum.shown) {
            if (auto old = std::exchange(symbol, nullptr))
                old->dispose();
        }
        std::ranges::fill(drum.slots, nullptr);
    }
    drawAll();
}

// Drawing

const ReelEngine::Symbol& DrumReel::drawnFor(const Symbol& symbol) const
{
    const std::string* other = myReplaces.find(symbol.name);
    const Symbol* drawn = other ? symbolNamed(*other) : nullptr;
    return drawn ? *drawn : symbol;
}

BaseSymbol& DrumReel::show(Drum& drum, int reel, int index, const Symbol& symbol)
{
    Ref<BaseSymbol>& shown = drum.shown[size_t(index)];
    if (!shown || shown->spec != &symbol) {
        const Symbol& drawn = drawnFor(symbol);
        if (!shown || shown->spec != &drawn) {
            hide(drum, std::exchange(shown, nullptr));
            shown = takeHidden(drum, drawn);
            if (!shown)
                shown = _pool->take(drawn, reel);
        }
    }
    shown->reelIndex = reel;
    shown->symbolIndex = index;
    if (!shown->parent())
        getClipContainer(_reelSet, reel).addChild(shown);
    return *shown;
}

void DrumReel::draw(int reel)
{
    Drum& drum = drums()[size_t(reel)];
    const ReelRenderData& data = drum.data;
    const double top = std::floor(data.offset()), past = data.offset() - top;
    const int end = rows(reel) + visibleRowCountPadding;
    const double pitch = symbolHeight + vGap;
    const Point first = centreOf(reel, 0);
    drum.top = int(top);
    drum.data.isRewritten = false;
    std::swap(drum.slots, drum.before);
    std::ranges::fill(drum.slots, nullptr);
    for (int row = -ReelRenderData::MAX_SYMBOL_HEIGHT; row < end; ++row) {
        const int index = data.wrapped(int(top) + row);
        const Symbol* symbol = data.symbolAt(index);
        if (!symbol || row + symbol->height < 0)
            continue;
        if (const int segment = data.segmentAt(index); segment > 0) { // drawn with its top
            row += symbol->height - segment - 1;
            continue;
        }
        BaseSymbol& shown = show(drum, reel, index, *symbol);
        shown.rowIndex = row;
        setSymbolPosition(shown, {first.x, first.y + (row - past) * pitch}, reel);
        drum.slots[size_t(std::max(row, -1) + 1)] = &shown;
        row += symbol->height - 1;
    }
    hideUnseen(drum);
}

// In most frames of a turning reel the same symbols are visible and only move: no need to draw() them anew.
bool DrumReel::slide(int reel)
{
    const Drum& drum = drums()[size_t(reel)];
    const double offset = drum.data.offset();
    if (drum.data.isRewritten || drum.top != int(offset))
        return false;
    const double past = offset - *drum.top, pitch = symbolHeight + vGap;
    const Point first = centreOf(reel, 0);
    for (BaseSymbol* symbol : drum.slots) {
        if (symbol)
            setSymbolPosition(*symbol, {first.x, first.y + (symbol->rowIndex - past) * pitch}, reel);
    }
    return true;
}

void DrumReel::hideUnseen(Drum& drum)
{
    for (const BaseSymbol* symbol : drum.before) {
        if (!symbol || std::ranges::find(drum.slots, symbol) != drum.slots.end())
            continue;
        Ref<BaseSymbol>& shown = drum.shown[size_t(symbol->symbolIndex)];
        if (shown.get() != symbol)
            continue;
        hide(drum, std::exchange(shown, nullptr));
    }
}

// Symbols of a turning reel soon come into view again: hiding them is cheaper than taking them off the stage.
void DrumReel::hide(Drum& drum, Ref<BaseSymbol> symbol)
{
    if (!symbol || drum.data.state() == stopped || !symbol->spec->spinImage.empty())
        return _pool->give(std::move(symbol));
    symbol->setVisible(false);
    drum.hidden.push_back(std::move(symbol));
}

Ref<BaseSymbol> DrumReel::takeHidden(Drum& drum, const Symbol& symbol)
{
    auto found = std::ranges::find_if(
        drum.hidden, [&](const auto& each) { return each->spec == &symbol && each->symbolSetIndex == _pool->symbolSet; });
    if (found == drum.hidden.end())
        return nullptr;
    std::swap(*found, drum.hidden.back());
    Ref<BaseSymbol> taken = std::move(drum.hidden.back());
    drum.hidden.pop_back();
    taken->setVisible(true);
    return taken;
}

void DrumReel::clearHidden(Drum& drum)
{
    for (auto& symbol : drum.hidden) {
        symbol->setVisible(true);
        _pool->give(std::move(symbol));
    }
    drum.hidden.clear();
}

void DrumReel::drawAll()
{
    for (int reel = 0; reel < numReels(); ++reel) {
        draw(reel);
        sortClip(getClipContainer(_reelSet, reel));
    }
}

void DrumReel::refreshReels()
{
    for (int reel = 0; reel < numReels(); ++reel) {
        Drum& drum = drums()[size_t(reel)];
        for (size_t index = 0; index < drum.shown.size(); ++index) {
            const Symbol* symbol = drum.data.symbolAt(int(index));
            if (drum.shown[index] && symbol && drum.shown[index]->spec != &drawnFor(*symbol)) {
                std::ranges::replace(drum.slots, drum.shown[index].get(), nullptr);
                _pool->give(std::exchange(drum.shown[index], nullptr));
            }
        }
    }
    drawAll();
}

void DrumReel::setSymbolPosition(BaseSymbol& symbol, Point at, int)
{
    symbol.setX(at.x);
    symbol.setY(at.y);
}

BaseSymbol* DrumReel::getVisibleSymbolDisplayObject(int reel, int row) const
{
    if (reel < 0 || reel >= numReels() || row < 0 || row >= rows(reel))
        return nullptr;
    const auto& slots = drums()[size_t(reel)].slots;
    for (int slot = row + 1; slot >= 0; --slot) {
        if (slots[size_t(slot)])
            return slots[size_t(slot)];
    }
    return nullptr;
}

// Turning

void DrumReel::spin()
{
    ReelEngine::spin();
    cancelStops(); // after a press on "Stop" in the last moment, some are still to come
    stopAllAnimationSymbols();
    for (int reel = 0; reel < numReels(); ++reel) {
        for (int row = 0; row < rows(reel); ++row) {
            if (BaseSymbol* symbol = getVisibleSymbolDisplayObject(reel, row)) {
                symbol->setScaleX(1);
                symbol->setScaleY(1);
                symbol->setRotation(0);
                symbol->setAlpha(1);
            }
        }
        drums()[size_t(reel)].data.spin(initialSpeed, speed + speedVariance * (2 * _random->uniform() - 1));
    }
    onReelsStarted();
}

void DrumReel::advanceTime(double seconds)
{
    if (_drums.empty())
        return;
    for (int reel = 0; reel < numReels(); ++reel) {
        ReelRenderData& data = drums()[size_t(reel)].data;
        if (data.state() == stopped)
            continue;
        const bool rests = data.advance(seconds, {acceleration, deceleration});
        if (rests || !slide(reel))
            draw(reel);
        for (BaseSymbol* symbol : drums()[size_t(reel)].slots) {
            if (symbol)
                symbol->setFlying(data.speed() > fast);
        }
        if (rests)
            rest(reel);
    }
}

void DrumReel::rest(int reel)
{
    clearHidden(drums()[size_t(reel)]);
    sortClip(getClipContainer(_reelSet, reel));
    onReelStopped(reel);
    for (int row = 0; row < rows(reel); ++row) {
        if (BaseSymbol* symbol = getVisibleSymbolDisplayObject(reel, row))
            onSymbolStopped(*symbol, reel, row);
    }
    if (std::ranges::any_of(drums(), [](const Drum& drum) { return drum.data.state() != stopped; }))
        return;
    onReelsStopped(&_result->outcomes);
    _stops.push_back(_reelClock->clock().afterFrames(untilMatched, bind([this] { animateMatched(); })));
}

void DrumReel::animateMatched()
{
    std::vector<BaseSymbol*> seen; // a tall symbol is found in several cells
    for (int reel = 0; reel < numReels(); ++reel) {
        for (int row = 0; row < rows(reel); ++row) {
            BaseSymbol* symbol = getVisibleSymbolDisplayObject(reel, row);
            if (!symbol || std::ranges::find(seen, symbol) != seen.end())
                continue;
            if (isSymbolInOutcomes(reel, row)) {
                seen.push_back(symbol);
                onSymbolMatched(*symbol);
            }
            if (symbol->spec->popsToFront() && symbol->parent())
                symbol->parent()->setChildIndex(*symbol, symbol->parent()->numChildren() - 1);
        }
    }
}

// Stopping

void DrumReel::cancelStops()
{
    for (Call& call : std::exchange(_stops, {}))
        call.cancel();
}

void DrumReel::stop(const ReelStop& stop)
{
    take(stop);
    cancelStops();
    if (stop.allowAnticipation)
        planAnticipation();
    const Symbol* blank = blankSymbolName.empty() ? nullptr : symbolNamed(blankSymbolName);
    double delay = 0;
    for (int reel = 0; reel < numReels(); ++reel) {
        if (stop.isQuick)
            delay = betweenQuickStops * reel;
        else if (drums()[size_t(reel)].data.anticipating())
            delay += msAnticipationDelay / 1000;
        _stops.push_back(_reelClock->clock().after(delay, bind([this, reel, blank, isQuick = stop.isQuick] {
            drums()[size_t(reel)].data.stopOn(columnOf(reel), isQuick, blank, *_random);
            writeContext(reel);
        })));
        delay += msBetweenReelStops / 1000;
    }
    if (reelState() != REEL_STATE_STOPPED)
        become(REEL_STATE_STOPPING);
}

// Cells without a valid symbol in the server's answer keep the symbol of the strip.
std::vector<const ReelEngine::Symbol*> DrumReel::columnOf(int reel) const
{
    const auto* original = dynamic_cast<const OriginalWindow*>(_result->machineExtraInfo.get());
    const ReelRenderData& data = drums()[size_t(reel)].data;
    std::vector<const Symbol*> column;
    for (int row = 0; row < rows(reel); ++row) {
        const std::string* name = cell(_landing, reel, row);
        const Symbol* symbol = name ? symbolNamed(*name) : nullptr;
        if (const std::string* first = original ? cell(original->window, reel, row) : nullptr) {
            const Symbol* before = symbolNamed(*first);
            if (before && before != symbol && !before->specialReplace.empty())
                symbol = symbolNamed(before->specialReplace);
        }
        if (!symbol)
            symbol = data.symbolAt(data.indexAt(row));
        column.push_back(symbol ? symbol : _spec->symbols.front().get());
    }
    return column;
}

void DrumReel::writeContext(int reel)
{
    for (const auto& [row, names] : _result->windowContext) {
        const Symbol* symbol = size_t(reel) < names.size() ? symbolNamed(names[size_t(reel)]) : nullptr;
        if (symbol && (row < 0 || row >= rows(reel)))
            drums()[size_t(reel)].data.writeRow(row, symbol);
    }
}

// Anticipation

AnticipationCells DrumReel::cellsOf(std::string_view symbol) const
{
    AnticipationCells cells;
    for (int reel = 0; reel < numReels() && !symbol.empty(); ++reel) {
        for (int row = 0; row < rows(reel); ++row) {
            if (const std::string* name = cell(_landing, reel, row); name && *name == symbol)
                cells.push_back({*name, row, reel});
        }
    }
    return cells;
}

void DrumReel::planAnticipation()
{
    _cells.clear();
    for (Drum& drum : drums()) {
        drum.data.setAnticipating(false);
        drum.data.anticipationWon = false;
    }
    bool isAwaited = markAnticipating(scatterSymbolName) + markAnticipating(bonusSymbolName) > 0;
    if (enableFakeAnticipation) {
        _freeSpinCells = cellsOf(scatterSymbolName);
        _bonusCells = cellsOf(bonusSymbolName);
        isAwaited |= !_freeSpinCells.empty() || !_bonusCells.empty();
    }
    if (!isAwaited)
        return;
    listen(*_anyStopped, &DrumReel::anticipationNextStep);
    listen(*_allStopped, &DrumReel::resetAnticipation);
}

// When two reels show the symbol, all later reels that can show it turn longer. Returns their number.
int DrumReel::markAnticipating(std::string_view name)
{
    const Symbol* symbol = symbolNamed(name);
    if (!symbol)
        return 0;
    AnticipationCells cells;
    int marked = 0;
    for (int reel = 0; reel < numReels(); ++reel) {
        ReelRenderData& data = drums()[size_t(reel)].data;
        if (!data.shows(*symbol))
            continue;
        bool isShown = false;
        for (int row = 0; row < rows(reel) && !isShown; ++row) {
            const std::string* each = cell(_landing, reel, row);
            isShown = each && *each == name;
            if (isShown)
                cells.push_back({*each, row, reel});
        }
        const bool hasWon = int(cells.size()) >= enough;
        if (!hasWon && (isShown || int(cells.size()) < enough - 1))
            continue;
        data.setAnticipating(true);
        data.anticipationWon |= hasWon;
        ++marked;
    }
    if (int(cells.size()) >= enough - 1)
        _cells = std::move(cells);
    return marked;
}

void DrumReel::anticipationNextStep(int stoppedReel)
{
    int next = 0;
    while (next < numReels() && drums()[size_t(next)].data.state() == stopped)
        ++next;
    if (next > 0 && drums()[size_t(next - 1)].data.anticipating())
        _anticipation->dispatch(false, next - 1, drums()[size_t(next - 1)].data.anticipationWon, _cells);
    if (next < numReels() && drums()[size_t(next)].data.anticipating()) {
        drums()[size_t(next)].data.anticipate();
        _anticipation->dispatch(true, next, false, _cells);
    }
    if (enableFakeAnticipation)
        _fakeAnticipation->dispatch(stoppedReel, _freeSpinCells, _bonusCells);
}

void DrumReel::resetAnticipation()
{
    for (int reel = 0; reel < numReels(); ++reel) {
        ReelRenderData& data = drums()[size_t(reel)].data;
        const bool isOpen = data.state() == ReelRenderData::ANTICIPATE_PRIMER;
        data.endAnticipation();
        if (isOpen)
            _anticipation->dispatch(false, reel, false, _cells);
    }
    ignore(*_anyStopped);
    ignore(*_allStopped);
}

// Changes to a result by scripts and machines

template <class F> void DrumReel::forEachReel(int reel, F function)
{
    for (int each = 0; each < numReels(); ++each) {
        if (reel < 0 || reel == each)
            function(each);
    }
}

void DrumReel::insertSymbolAtPosition(Ref<BaseSymbol> symbol, int reel, int row, double fade)
{
    if (!symbol || reel < 0 || reel >= numReels() || row < 0 || row >= rows(reel))
        return;
    Drum& drum = drums()[size_t(reel)];
    display::Container& clip = getClipContainer(_reelSet, reel);
    const int index = drum.data.indexAt(row);
    Ref<BaseSymbol> old = std::exchange(drum.shown[size_t(index)], symbol);
    const int depth = old && old->parent() == &clip ? clip.childIndex(*old) : clip.numChildren();
    _pool->give(old);
    symbol->reelIndex = reel;
    symbol->symbolIndex = index;
    symbol->rowIndex = row;
    setSymbolPosition(*symbol, centreOf(reel, row), reel);
    clip.addChildAt(symbol, depth);
    if (fade > 0) {
        symbol->setAlpha(0);
        _symbolClock->tweens.addUntracked(Tween::to(*symbol, fade, {{"alpha", 1}}));
    }
    drum.data.write(index, symbol->spec);
    drum.slots[size_t(row + 1)] = symbol.get();
    for (int below = 1; below < symbol->spec->height; ++below) {
        const int covered = drum.data.indexAt(row + below);
        drum.data.write(covered, symbol->spec);
        _pool->give(std::exchange(drum.shown[size_t(covered)], nullptr));
        if (size_t(row + below + 1) < drum.slots.size())
            drum.slots[size_t(row + below + 1)] = nullptr;
    }
}

void DrumReel::replaceVisibleSymbol(const Symbol& old, const Symbol& next, int reel)
{
    forEachReel(reel, [&](int each) {
        for (int row = 0; row < rows(each); ++row) {
            const ReelRenderData& data = drums()[size_t(each)].data;
            if (data.symbolAt(data.indexAt(row)) == &old)
                insertSymbolAtPosition(_pool->take(drawnFor(next), each), each, row, 0);
        }
    });
}

void DrumReel::animateVisibleSymbolsByName(const std::vector<std::string>& names, const std::string& animation, int reel)
{
    forEachReel(reel, [&](int each) {
        const Drum& drum = drums()[size_t(each)];
        for (int row = 0; row < rows(each); ++row) {
            const int index = drum.data.indexAt(row);
            const auto& shown = drum.shown[size_t(index)];
            // The symbol of the strip, which may be drawn with another symbol's picture.
            const Symbol* symbol = drum.data.symbolAt(index);
            if (shown && symbol && std::ranges::find(names, symbol->name) != names.end())
                animations::AnimationUtil::animate(shown.get(), animation, {}, true);
        }
    });
}

void DrumReel::hideSymbolsOnReel(int reel, double seconds)
{
    if (reel < 0 || reel >= numReels())
        return;
    Drum& drum = drums()[size_t(reel)];
    drum.top.reset();
    for (int row = -1; row < rows(reel); ++row) {
        BaseSymbol*& slot = drum.slots[size_t(row + 1)];
        if (!slot || slot->rowIndex + slot->spec->height <= 0) // skip symbols that are completely above the window
            continue;
        const Ref<BaseSymbol> symbol = std::exchange(slot, nullptr);
        drum.shown[size_t(symbol->symbolIndex)] = nullptr;
        auto hidden = [this, symbol] {
            _pool->give(symbol);
            symbol->setAlpha(1);
        };
        _symbolClock->tweens.addUntracked(Tween::to(*symbol, seconds, {{"alpha", 0}}, {.onComplete = bind(hidden)}));
    }
}

void DrumReel::replaceVisibleSymbolDisplayObject(Ref<BaseSymbol> symbol)
{
    if (!symbol || symbol->reelIndex < 0 || symbol->reelIndex >= numReels())
        return;
    Drum& drum = drums()[size_t(symbol->reelIndex)];
    auto slot
        = std::ranges::find_if(drum.slots, [&](BaseSymbol* each) { return each && each->symbolIndex == symbol->symbolIndex; });
    if (slot == drum.slots.end() || !(*slot)->parent())
        return;
    Ref<BaseSymbol> old = *slot;
    symbol->setX(old->x());
    symbol->setY(old->y());
    symbol->rowIndex = old->rowIndex;
    old->parent()->addChildAt(symbol, old->parent()->childIndex(*old));
    *slot = symbol.get();
    drum.shown[size_t(symbol->symbolIndex)] = symbol;
    _pool->give(old);
}

void DrumReel::describe(Describe<DrumReel>& c)
{
    using T = DrumReel;
    c.base<ReelEngine>();
    c.fields<&T::speed, &T::speedVariance, &T::initialSpeed, &T::acceleration, &T::deceleration, &T::visibleRowCountPadding,
        &T::msAnticipationDelay, &T::blankSymbolName, &T::myReplaces>();
}

}
