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
    , _lineAlpha(view.spec().highlightAlpha)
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

// Sorts bonus games first, then free spins, then by payout. The index in the answer decides the colour of a line.
std::vector<WinDisplay::Turn> WinDisplay::inOrder(const Answer& answer) const
{
    std::vector<Turn> turns;
    for (size_t i = 0; i < answer.outcomes.size(); ++i) {
        if (answer.outcomes[i])
            turns.push_back({answer.outcomes[i], int(i), {}, 0, 1});
    }
    std::ranges::stable_sort(turns, [](const Turn& a, const Turn& b) {
        const Outcome &first = *a.outcome, &second = *b.outcome;
        if (bool(first.bonusResult) != bool(second.bonusResult))
            return bool(first.bonusResult);
        if (first.freeSpins > 0 || second.freeSpins > 0)
            return first.freeSpins > second.freeSpins;
        return first.payout > second.payout;
    });
    return turns;
}

Ref<Animation> WinDisplay::flash(const char* animation) const
{
    return _paylines ? _view.layout().animation.playAnimation(animation, animations::Targets(*_paylines), {}, _view.layout())
                     : nullptr;
}

Ref<Animation> WinDisplay::createPaylineHighlight(Turn turn)
{
    Ref<Animation> running = flashOf(turn);
    if (!running)
        running = Tween::number(0, 1, 1.5, {});
    running->onStart = bind([this, turn = std::move(turn)] { show(turn); });
    return running;
}

template <class F> Ref<Timeline> WinDisplay::oneByOne(const Answer& answer, bool isEndless, F isShown)
{
    Ref<Timeline> turns = Timeline::make({.repeat = isEndless ? -1 : 0});
    const bool isGrid = _view.reelEngine().isGrid();
    for (Turn& turn : inOrder(answer)) {
        const Outcome& outcome = *turn.outcome;
        if (!isShown(outcome))
            continue;
        turn.cells = cellsOf(outcome, answer);
        turn.payout = outcome.bonusResult ? 0 : outcome.payout;
        turn.multiplier = isGrid ? 1 : answer.multiplier > 0 ? answer.multiplier : outcome.multiplier;
        turns->append(createPaylineHighlight(std::move(turn)));
    }
    return turns;
}

Ref<Timeline> WinDisplay::oneByOne(const Answer& answer, bool isEndless)
{
    return oneByOne(answer, isEndless, [this](const Outcome& outcome) { return shouldHighlightOutcome(outcome); });
}

void WinDisplay::begin()
{
    _view.machineClock().tweens.kill(sequence);
    _shownBefore.clear();
    _playedSounds.emplace();
}

void WinDisplay::highlightMBallStyle(const Answer& answer, Callback<> complete)
{
    if (answer.outcomes.empty())
        return complete();
    begin();
    Ref<Timeline> all = Timeline::make();
    if (!_view.reelEngine().isGrid()) {
        drawAll(answer);
        if (Ref<Animation> together = flash("freeSpinFlashPayline"))
            all->append(together);
    }
    Ref<Timeline> turns = oneByOne(answer, !complete);
    if (turns->children().empty())
        turns->kill();
    else
        all->append(turns);
    start(answer, std::move(all), std::move(complete));
}

void WinDisplay::highlightAllOutcomes(const Answer& answer, const char* animation, Callback<> complete)
{
    if (answer.outcomes.empty())
        return complete();
    begin();
    drawAll(answer);
    Ref<Timeline> all = Timeline::make({.repeat = complete ? 0 : -1});
    if (Ref<Animation> together = flash(animation))
        all->append(together);
    else
        all->hold(1);
    start(answer, std::move(all), std::move(complete));
}

void WinDisplay::highlightOutcomes(const Answer& answer, Callback<> complete)
{
    begin();
    Ref<Timeline> turns = oneByOne(answer, !complete);
    if (turns->children().empty()) {
        turns->kill();
        return complete();
    }
    if (answer.bonusPayout() <= 0 && answer.spinPayout() > 0)
        turns->delay = _flashPaylineDelay;
    if (complete && _pauseBehind > 0)
        turns->hold(_pauseBehind);
    start(answer, std::move(turns), std::move(complete));
}

void WinDisplay::highlightBonusOrFreeSpinLine(const Answer& answer, Feature feature, Callback<> complete)
{
    _view.machineClock().tweens.kill(sequence);
    _shownBefore.clear();
    Ref<Timeline> turns = oneByOne(answer, !complete,
        [feature](const Outcome& outcome) { return feature == BonusGame ? bool(outcome.bonusResult) : outcome.freeSpins > 0; });
    if (turns->children().empty()) {
        turns->kill();
        return complete();
    }
    track(std::move(turns), std::move(complete));
}

// Shows the total win from the beginning, while the first wins flash.
void WinDisplay::start(const Answer& answer, Ref<Timeline> display, Callback<> complete)
{
    if (answer.bonusPayout() <= 0 && answer.spinPayout() > 0)
        _view.controls().setTotalWinAmount(answer.spinPayout());
    track(std::move(display), std::move(complete));
}

void WinDisplay::track(Ref<Timeline> display, Callback<> complete)
{
    _drawn = -1;
    if (complete)
        display->onComplete = bind([complete = std::move(complete)] { complete(); });
    _view.machineClock().tweens.add(sequence, display);
}

bool WinDisplay::isRunning() const
{
    return _view.machineClock().tweens.has(sequence);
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
    ended();
    _isQuiet = false;
}

void WinDisplay::clearPaylineHighlights()
{
    _drawn = -1;
    for (Call& symbol : std::exchange(_wave, {}))
        symbol.cancel();
    _art.clear();
    for (const auto& box : _boxes)
        box->setVisible(false);
    if (fadesSymbols())
        dimNonMatching({});
}

// Drawing

void WinDisplay::drawAll(const Answer& answer)
{
    const Cells cells = winnersOf(answer);
    std::vector<const PaylineArt::Payline*> lines;
    for (const auto& outcome : answer.outcomes) {
        if (outcome && outcome->payline && isFlashed(*outcome))
            lines.push_back(&*outcome->payline);
    }
    if (_paylines)
        _paylines->setAlpha(1);
    for (size_t i = 0; i < lines.size(); ++i)
        _art.drawLine(int(i), *lines[i], cells, {_lineAlpha});
    drawBoxes(PaylineArt::noLine, cells);
    for (const Cell& cell : cells)
        _view.sparkles().sparkle(cell);
}

void WinDisplay::drawBoxes(int index, const Cells& cells)
{
    constexpr const char* style = "highlightBox";
    if (!_paylines || !_view.layout().hasStyle(style))
        return _art.drawBoxes(index, cells);
    while (_boxes.size() < cells.size())
        _boxes.push_back(_view.instantiateStyle(style, _paylines, /*useCache=*/false, /*autoReturn=*/false));
    for (size_t i = 0; i < cells.size(); ++i) {
        const Point middle = _art.middleOf(cells[i]);
        _boxes[i]->setX(middle.x + _view.spec().highlightXOffset - _boxes[i]->width() / 2);
        _boxes[i]->setY(middle.y + _view.spec().highlightYOffset - _boxes[i]->height() / 2);
        _boxes[i]->setVisible(true);
    }
}

// A single win that repeats isn't drawn again.
void WinDisplay::show(const Turn& turn)
{
    if (turn.index == _drawn)
        return;
    if (_drawn >= 0 || !_view.reelEngine().isGrid()) // on a grid, the total has only just appeared with the first win
        _view.controls().setTotalWinAmount(0);
    clearPaylineHighlights();
    _view.sparkles().clear();
    _drawn = turn.index;
    onPaylineAnimationStart(turn, _shownBefore.insert(turn.index).second);
}

void WinDisplay::onPaylineAnimationStart(const Turn& turn, bool isFirstTime)
{
    dimNonMatching(turn.cells);
    drawTurn(turn);
    _view.controls().setLineWinAmount(turn.payout, toInt32(turn.multiplier));
    animateWinningSymbols(turn, isFirstTime);
    if (isFirstTime && !_isQuiet)
        _view.playSound("scoreFlash");
}

void WinDisplay::drawTurn(const Turn& turn)
{
    highlight(turn.index, turn.outcome->payline, turn.cells, !_view.reelEngine().isGrid());
    for (const Cell& cell : turn.cells)
        _view.sparkles().sparkle(cell);
}

void WinDisplay::highlight(
    int index, const std::optional<Payline>& line, const Cells& matched, bool drawLines, bool drawBoxes, bool isBesideOthers)
{
    if (_paylines)
        _paylines->setAlpha(1);
    if (drawBoxes)
        this->drawBoxes(index, matched);
    if (!line || !drawLines)
        return;
    const auto& known = _view.spec().paylines();
    const auto place = std::ranges::find(known, *line);
    _view.setContextValue("currentPaylineIndex", place == known.end() ? 0 : int32_t(place - known.begin()));
    _art.drawLine(index, *line, matched, {_view.spec().highlightAlpha, isBesideOthers});
}

void WinDisplay::highlightLines(int count)
{
    const auto& lines = _view.spec().paylines();
    for (int i = 0; i < std::min(count, int(lines.size())); ++i)
        highlight(i, lines[size_t(i)], {}, /*drawLines=*/true, /*drawBoxes=*/false, /*isBesideOthers=*/true);
}

// Cells

WinDisplay::Cells WinDisplay::winnersOf(const Answer& answer) const
{
    Cells cells;
    for (const auto& outcome : answer.outcomes) {
        if (!outcome || !isFlashed(*outcome))
            continue;
        for (const Cell& cell : outcome->payline ? cellsOf(*outcome, answer) : find(*outcome, answer)) {
            if (std::ranges::find(cells, cell) == cells.end())
                cells.push_back(cell);
        }
    }
    return cells;
}

bool WinDisplay::areWinsAbove(const Answer& answer) const
{
    const double middle = _view.window().y() + _view.window().height() / 2;
    double balance = 0; // how far all winning symbols together are below the middle
    for (const Cell& cell : winnersOf(answer))
        balance += _art.middleOf(cell).y - middle;
    return balance < 0;
}

size_t WinDisplay::numSymbolsToHighlight(const Outcome& outcome) const
{
    return outcome.win ? outcome.win->symbols.size() : outcome.symbols.size();
}

WinDisplay::Cells WinDisplay::cellsOf(const Outcome& outcome, const Answer& answer) const
{
    if (!outcome.payline)
        return find(outcome, answer);
    const auto& line = *outcome.payline;
    Cells cells;
    if (_view.reelEngine().isGrid()) { // the payline has a 0 for each of its cells
        for (int i = 0; size_t(i) < line.size(); ++i) {
            if (line[size_t(i)] == 0)
                cells.push_back({i % 3, i / 3});
        }
        return cells;
    }
    for (size_t reel = 0; reel < std::min(numSymbolsToHighlight(outcome), line.size()); ++reel)
        cells.push_back({int(reel), line[reel]});
    return cells;
}

// Finds the symbols of a win that has no line. They are listed from the left reel to the right, each reel from the top.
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
                cells.push_back(cellAt(_view.reelEngine(), reel, row));
        }
    }
    return cells;
}

util::BaseSymbol* WinDisplay::symbolAt(Cell cell) const
{
    const util::ReelEngine& reels = _view.reelEngine();
    return reels.isGrid() ? reels.getVisibleSymbolDisplayObject(cell.reel + 3 * cell.row, 0)
                          : reels.getVisibleSymbolDisplayObject(cell.reel, cell.row);
}

bool WinDisplay::fadesSymbols() const
{
    return _view.spec().nonMatchingSymbolDimMethod == "ALPHA";
}

void WinDisplay::dimNonMatching(const Cells& cells)
{
    const auto& spec = _view.spec();
    if (spec.nonMatchingSymbolDim == 0)
        return;
    if (!fadesSymbols()) {
        if (!cells.empty())
            _art.dimAllBut(cells);
        return;
    }
    const double dimmed = cells.empty() ? 1 : (spec.nonMatchingSymbolDim >> 24) / 255.;
    const util::ReelEngine& reels = _view.reelEngine();
    for (int reel = 0; reel < reels.numReels(); ++reel) {
        for (int row = -1; row <= reels.columnHeights[size_t(reel)]; ++row) {
            if (auto* symbol = reels.getVisibleSymbolDisplayObject(reel, row))
                symbol->setAlpha(std::ranges::find(cells, cellAt(reels, reel, row)) == cells.end() ? dimmed : 1);
        }
    }
}

void WinDisplay::dimAll()
{
    if (_view.spec().nonMatchingSymbolDim != 0 && !fadesSymbols())
        _art.dimAllBut({});
}

void WinDisplay::animateWinningSymbols(const Turn& turn, bool isFirstTime)
{
    constexpr double apart = 0.06; // seconds between two reels, so that the symbols move in a wave
    for (const Cell& cell : turn.cells) {
        const util::BaseSymbol* symbol = symbolAt(cell);
        if (symbol && symbol->spec && symbol->spec->animFlags & Symbol::ANIMFLAG_HIGHLIGHT)
            _wave.push_back(_view.machineClock().clock().after(apart * (cell.reel - turn.cells.front().reel), bind([this, cell] {
                if (util::BaseSymbol* shown = symbolAt(cell))
                    _view.reelEngine().animateSymbol(*shown, "highlight");
            })));
    }
    if (!_isQuiet && _view.localSoundManager())
        playHighlightSound(turn, isFirstTime);
}

void WinDisplay::playHighlightSound(const Turn& turn, bool)
{
    if (!_playedSounds)
        return;
    if (toInt32(turn.multiplier) > 1 && _playedSounds->insert(multiplierSound).second) {
        _view.localSoundManager()->playSoundFromCollection(multiplierSound, "game");
        return;
    }
    const std::string sound = soundOf(turn.cells);
    if (sound.empty() || !_playedSounds->insert(sound).second)
        return;
    for (size_t from = 0; from <= sound.size();) {
        const size_t end = std::min(sound.find('|', from), sound.size());
        _view.localSoundManager()->play(std::string_view(sound).substr(from, end - from), "game"); // also from collections
        from = end + 1;
    }
}

// Each symbol votes for its own sound, with more weight for sounds of a low priority number. A negative one wins at once.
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
