#include "slots/machine/WinDisplay.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/machine/SlotMachineView.h"
#include "slots/machine/SlotsControls.h"
#include "time/Timeline.h"

namespace view {

using dataModel::spec::Symbol;

namespace {

constexpr const char *sequence = "flashPaylines", *multiplierSound = "FSlineWinAmount";

}

WinDisplay::WinDisplay(SlotMachineView& view)
    : _view(view)
    , _art(view.spec(), view.reelEngine())
{
}

void WinDisplay::useReels()
{
    auto* paylines = dynamic_cast<display::Container*>(_view.reelControl("paylines"));
    auto* shade = dynamic_cast<display::Container*>(_view.reelControl("symbolDim"));
    if (!paylines || !shade)
        return;
    _paylines = paylines;
    const auto& window = _view.window();
    _art.moveTo(
        {*paylines, *shade, {window.x() + window.padding().left + 1, window.y() + window.padding().top}, window.height()});
}

// Sequences

// Bonus games first, then free spins, then by what they pay. Their places in the answer give them their colours.
std::vector<WinDisplay::Step> WinDisplay::inOrder(const Answer& answer)
{
    std::vector<Step> steps;
    for (size_t i = 0; i < answer.outcomes.size(); ++i) {
        if (answer.outcomes[i])
            steps.push_back({answer.outcomes[i], int(i), {}, 0, 1});
    }
    std::ranges::stable_sort(steps, [](const Step& a, const Step& b) {
        const Outcome &first = *a.outcome, &second = *b.outcome;
        if (bool(first.bonusResult) != bool(second.bonusResult))
            return bool(first.bonusResult);
        if (first.freeSpins > 0 || second.freeSpins > 0)
            return first.freeSpins > second.freeSpins;
        return first.payout > second.payout;
    });
    return steps;
}

Ref<Animation> WinDisplay::flash(const char* animation) const
{
    return _paylines ? _view.layout().animation.playAnimation(animation, animations::Targets(*_paylines), {}, _view.layout())
                     : nullptr;
}

void WinDisplay::append(Timeline& steps, const Answer& answer, Step step)
{
    Ref<Animation> running = flash("flashPayline");
    if (!running)
        running = Tween::number(0, 1, 1.5, {});
    step.cells = cellsOf(*step.outcome, answer);
    step.payout = step.outcome->bonusResult ? 0 : step.outcome->payout;
    const bool hasMultiplier = answer.multiplier > 0 && !_view.reelEngine().isGrid();
    step.multiplier = hasMultiplier ? answer.multiplier : _view.reelEngine().isGrid() ? 1 : step.outcome->multiplier;
    running->onStart = bind([this, step = std::move(step)] { show(step); });
    steps.append(running);
}

void WinDisplay::highlightMBallStyle(const Answer& answer, Callback<> complete)
{
    if (answer.outcomes.empty())
        return complete();
    _view.machineClock().tweens.kill(sequence);
    _shownBefore.clear();
    _playedSounds.emplace();
    Ref<Timeline> all = Timeline::make();
    if (!_view.reelEngine().isGrid()) {
        drawAll(answer);
        if (Ref<Animation> together = flash("freeSpinFlashPayline"))
            all->append(together);
    }
    Ref<Timeline> steps = Timeline::make({.repeat = complete ? 0 : -1});
    for (Step& step : inOrder(answer)) {
        if (isShown(*step.outcome))
            append(*steps, answer, std::move(step));
    }
    if (steps->children().empty())
        steps->kill();
    else
        all->append(steps);
    if (answer.bonusPayout() <= 0 && answer.spinPayout() > 0)
        _view.controls().setTotalWinAmount(answer.spinPayout());
    start(std::move(all), std::move(complete));
}

void WinDisplay::highlightBonusOrFreeSpinLine(const Answer& answer, Feature feature, Callback<> complete)
{
    if (answer.outcomes.empty())
        return complete();
    _view.machineClock().tweens.kill(sequence);
    _shownBefore.clear();
    Ref<Timeline> steps = Timeline::make({.repeat = complete ? 0 : -1});
    for (Step& step : inOrder(answer)) {
        if (feature == BonusGame ? bool(step.outcome->bonusResult) : step.outcome->freeSpins > 0)
            append(*steps, answer, std::move(step));
    }
    if (steps->children().empty())
        return complete();
    start(std::move(steps), std::move(complete));
}

void WinDisplay::start(Ref<Timeline> display, Callback<> complete)
{
    _drawn = -1;
    if (complete)
        display->onComplete = bind([complete = std::move(complete)] { complete(); });
    _view.machineClock().tweens.add(sequence, display);
}

void WinDisplay::kill(Telling telling)
{
    _view.sparkles().hideAnticipation();
    _isQuiet = true;
    _view.machineClock().tweens.complete(sequence, telling == Silently ? Animation::Silent : Animation::Fire);
    _view.sparkles().clear();
    clearPaylineHighlights();
    _view.controls().resetWins();
    _view.setContextValue("currentPaylineIndex", -1);
    _isQuiet = false;
}

void WinDisplay::clearPaylineHighlights()
{
    _drawn = -1;
    _art.clear();
    if (_view.spec().nonMatchingSymbolDimMethod == "ALPHA")
        dimAllBut({});
}

// Drawing

void WinDisplay::drawAll(const Answer& answer)
{
    Cells cells;
    std::vector<const PaylineArt::Payline*> lines;
    for (const auto& outcome : answer.outcomes) {
        if (!outcome || !isShown(*outcome))
            continue;
        if (outcome->payline)
            lines.push_back(&*outcome->payline);
        for (const Cell& cell : outcome->payline ? cellsOf(*outcome, answer) : find(*outcome, answer)) {
            if (std::ranges::find(cells, cell) == cells.end())
                cells.push_back(cell);
        }
    }
    if (_paylines)
        _paylines->setAlpha(1);
    for (size_t i = 0; i < lines.size(); ++i)
        _art.drawLine(int(i), *lines[i], cells);
    _art.drawBoxes(PaylineArt::noLine, cells);
    for (const Cell& cell : cells)
        _view.sparkles().sparkle(cell);
}

// A win that is alone stays as it was drawn.
void WinDisplay::show(const Step& step)
{
    if (step.index == _drawn)
        return;
    const bool isFirstTime = _shownBefore.insert(step.index).second;
    SlotsControls& controls = _view.controls();
    controls.setTotalWinAmount(0);
    clearPaylineHighlights();
    _view.sparkles().clear();
    dimAllBut(step.cells);
    if (_paylines)
        _paylines->setAlpha(1);
    _art.drawBoxes(step.index, step.cells);
    for (const Cell& cell : step.cells)
        _view.sparkles().sparkle(cell);
    if (const auto& line = step.outcome->payline; line && !_view.reelEngine().isGrid()) {
        const auto& known = _view.spec().paylines();
        const auto place = std::ranges::find(known, *line);
        _view.setContextValue("currentPaylineIndex", place == known.end() ? 0 : int32_t(place - known.begin()));
        _art.drawLine(step.index, *line, step.cells);
    }
    const int multiplier = toInt32(step.multiplier);
    controls.setLineWinAmount(step.payout, multiplier);
    _drawn = step.index;
    animate(step.cells, multiplier);
    if (isFirstTime && !_isQuiet)
        _view.playSound("scoreFlash");
}

void WinDisplay::highlightLines(int count)
{
    const auto& lines = _view.spec().paylines();
    if (_paylines)
        _paylines->setAlpha(1);
    for (int i = 0; i < std::min(count, int(lines.size())); ++i) {
        _view.setContextValue("currentPaylineIndex", i);
        _art.drawLine(i, lines[size_t(i)], {}, true);
    }
}

// Cells

WinDisplay::Cells WinDisplay::cellsOf(const Outcome& outcome, const Answer& answer) const
{
    if (!outcome.payline)
        return find(outcome, answer);
    const auto& line = *outcome.payline;
    Cells cells;
    if (_view.reelEngine().isGrid()) { // a mask over its cells
        for (int i = 0; size_t(i) < line.size(); ++i) {
            if (line[size_t(i)] == 0)
                cells.push_back({i % 3, i / 3});
        }
        return cells;
    }
    const size_t count = outcome.win ? outcome.win->symbols.size() : outcome.symbols.size();
    for (size_t reel = 0; reel < std::min(count, line.size()); ++reel)
        cells.push_back({int(reel), line[reel]});
    return cells;
}

// The symbols of a win beside the lines, in their order: from the left, each reel from its top.
WinDisplay::Cells WinDisplay::find(const Outcome& outcome, const Answer& answer) const
{
    const std::vector<std::string>& wanted = outcome.symbols;
    if (wanted.empty() || answer.window.empty())
        return {};
    const bool isGrid = _view.reelEngine().isGrid();
    const bool wantsAll = dynamic_cast<const dataModel::slots::SlotsColumnCountWin*>(&outcome);
    Cells cells;
    for (int reel = 0; reel < _view.reelEngine().numReels(); ++reel) {
        for (int row = 0; row < (isGrid ? 1 : int(answer.window.size())); ++row) {
            const auto& symbols = answer.window[size_t(row)];
            if (!wantsAll && cells.size() == wanted.size())
                return cells;
            if (size_t(reel) < symbols.size() && symbols[size_t(reel)] == wanted[wantsAll ? 0 : cells.size()])
                cells.push_back(cellAt(reel, row));
        }
    }
    return cells;
}

Cell WinDisplay::cellAt(int reel, int row) const
{
    return _view.reelEngine().isGrid() ? Cell{reel % 3, reel / 3} : Cell{reel, row};
}

util::BaseSymbol* WinDisplay::symbolAt(Cell cell) const
{
    const util::ReelEngine& reels = _view.reelEngine();
    return reels.isGrid() ? reels.getVisibleSymbolDisplayObject(cell.reel + 3 * cell.row, 0)
                          : reels.getVisibleSymbolDisplayObject(cell.reel, cell.row);
}

void WinDisplay::dimAllBut(const Cells& cells)
{
    const auto& spec = _view.spec();
    if (spec.nonMatchingSymbolDim == 0)
        return;
    if (spec.nonMatchingSymbolDimMethod != "ALPHA") {
        if (!cells.empty())
            _art.dimAllBut(cells);
        return;
    }
    const double dimmed = cells.empty() ? 1 : (spec.nonMatchingSymbolDim >> 24) / 255.;
    const util::ReelEngine& reels = _view.reelEngine();
    for (int reel = 0; reel < reels.numReels(); ++reel) {
        for (int row = -1; row <= reels.columnHeights[size_t(reel)]; ++row) {
            if (auto* symbol = reels.getVisibleSymbolDisplayObject(reel, row))
                symbol->setAlpha(std::ranges::find(cells, cellAt(reel, row)) == cells.end() ? dimmed : 1);
        }
    }
}

void WinDisplay::animate(const Cells& cells, int multiplier)
{
    for (const Cell& cell : cells) {
        util::BaseSymbol* symbol = symbolAt(cell);
        if (symbol && symbol->spec && symbol->spec->animFlags & Symbol::ANIMFLAG_HIGHLIGHT)
            _view.reelEngine().animateSymbol(*symbol, "highlight");
    }
    if (_isQuiet || !_playedSounds || !_view.localSoundManager())
        return;
    if (multiplier > 1 && _playedSounds->insert(multiplierSound).second) {
        _view.localSoundManager()->playSoundFromCollection(multiplierSound, "game");
        return;
    }
    const std::string sound = soundOf(cells);
    if (sound.empty() || !_playedSounds->insert(sound).second)
        return;
    for (size_t from = 0; from <= sound.size();) {
        const size_t end = std::min(sound.find('|', from), sound.size());
        _view.playSound(std::string_view(sound).substr(from, end - from));
        from = end + 1;
    }
}

// The symbols vote: those whose sounds matter more count more, and one below 0 has its way at once.
std::string WinDisplay::soundOf(const Cells& cells)
{
    constexpr int least = 100;
    std::map<std::string, int> votes;
    for (const Cell& cell : cells) {
        const util::BaseSymbol* symbol = symbolAt(cell);
        if (!symbol || !symbol->spec || symbol->spec->highlightSound.empty())
            continue;
        const std::string& sound = symbol->spec->highlightSound;
        const int priority = _view.localSoundManager()->getSoundPriority(sound);
        if (priority < 0)
            return sound;
        if (priority > 0 && priority < least)
            votes[sound] += least - priority;
    }
    const auto best = std::ranges::max_element(votes, {}, [](const auto& vote) { return vote.second; });
    return best == votes.end() ? std::string() : best->first;
}

}
