#include "reels/ReelRenderData.h"
#include "base/Log.h"
#include "base/Random.h"
#include <cmath>

namespace util {

using dataModel::spec::Reel;
using dataModel::spec::SlotMachineSpec;

namespace {

constexpr double framesPerSecond = 60; // gains are given for one such frame
constexpr double longestMove = 0.99; // rows in a frame, so that no row is skipped

bool isLarge(const dataModel::spec::Symbol* symbol)
{
    return symbol && (symbol->height > 1 || symbol->hasParts());
}

}

ReelRenderData::ReelRenderData(const SlotMachineSpec& machine, const Reel& strip, int rows, int reel)
    : _machine(machine)
    , _strip(strip)
    , _rows(rows)
    , _reel(reel)
    , _symbols(strip.symbols)
{
}

int ReelRenderData::wrapped(int index) const
{
    const int rest = index % length();
    return rest < 0 ? rest + length() : rest;
}

bool ReelRenderData::shows(const Symbol& symbol) const
{
    return std::ranges::find(_symbols, &symbol) != _symbols.end();
}

const ReelRenderData::Symbol* ReelRenderData::next(const Symbol* symbol) const
{
    return symbol && symbol->hasParts() ? _machine.getSymbolByName(symbol->nextSymbolName()) : nullptr;
}

const ReelRenderData::Symbol* ReelRenderData::previous(const Symbol* symbol) const
{
    return symbol && symbol->hasParts() ? _machine.getSymbolByName(symbol->previousSymbolName()) : nullptr;
}

void ReelRenderData::setAnticipating(bool isAnticipating)
{
    if (std::exchange(_anticipating, isAnticipating) != isAnticipating)
        log(Level::DEBUG, "Reel " + std::to_string(_reel) + " anticipation " + (isAnticipating ? "start" : "stop"));
}

void ReelRenderData::anticipate()
{
    if (_state == SPINNING)
        _state = ANTICIPATE_PRIMER;
}

void ReelRenderData::endAnticipation()
{
    setAnticipating(false);
    anticipationWon = false;
    if (_state == ANTICIPATE_PRIMER)
        _state = SPINNING;
}

// Whether the large symbol at an index continues above or below it.
bool ReelRenderData::isCutAbove(int index) const
{
    const Symbol *symbol = symbolAt(index), *above = symbolAt(wrapped(index - 1));
    return isLarge(symbol) && above && (symbol->hasParts() ? above->isSameAs(symbol) : above == symbol);
}

bool ReelRenderData::continuesBelow(int index) const
{
    const Symbol *symbol = symbolAt(index), *below = symbolAt(wrapped(index + 1));
    return isLarge(symbol) && below && (symbol->hasParts() ? below->isSameAs(symbol) : below == symbol);
}

void ReelRenderData::placeAt(int index)
{
    int top = wrapped(index);
    const Symbol* cut = symbolAt(top);
    for (int steps = 0; isCutAbove(top) && steps < length(); ++steps) {
        if (cut->clipTop == Symbol::NUDGE_IN)
            top = wrapped(top - 1);
        else if (cut->clipTop == Symbol::NUDGE_OUT)
            top = wrapped(top + 1);
        else
            break;
    }
    cut = symbolAt(wrapped(top + _rows - 1));
    for (int steps = 0; continuesBelow(wrapped(top + _rows - 1)) && steps < length(); ++steps) {
        if (cut->clipBottom == Symbol::NUDGE_IN)
            top = wrapped(top + 1);
        else if (cut->clipBottom == Symbol::NUDGE_OUT)
            top = wrapped(top - 1);
        else
            break;
    }
    _offset = _stop = top;
}

// Turning

void ReelRenderData::spin(double initialSpeed, double maxSpeed)
{
    _state = SPINNING;
    _speed = initialSpeed;
    _maxSpeed = maxSpeed;
    _tics = 0;
    setAnticipating(false);
}

void ReelRenderData::restore()
{
    _symbols = _strip.symbols;
    _isRestored = isRewritten = true;
}

void ReelRenderData::move(double rows)
{
    _offset = _strip.makeValidReelIndex(_offset + std::clamp(rows, -longestMove, longestMove));
}

bool ReelRenderData::advance(double seconds, const Gain& gain)
{
    const int before = int(_offset);
    if (_state == STOPPED)
        return false;
    if (_state == STOPPING) { // the reel has moved past its place, turns round and comes back slowly
        _speed = std::max(_speed - gain.deceleration * framesPerSecond * seconds, -_maxSpeed / 3);
        const double way = std::clamp(-_speed * seconds, -longestMove, longestMove);
        if (before == _stop || int(_strip.makeValidReelIndex(_offset + way)) == _stop) {
            _state = STOPPED;
            _offset = _stop;
            _speed = 0;
            return true;
        }
        move(way);
        return false;
    }
    _speed = std::min(_speed + gain.acceleration * framesPerSecond * seconds, std::max(_speed, _maxSpeed));
    move(-_speed * seconds);
    if (int(_offset) == before)
        return false;
    if (_state == STOP_REQUESTED && before == _stop)
        _state = STOPPING;
    if (++_tics > _rows + MAX_SYMBOL_HEIGHT && _state == SPINNING && !_isRestored)
        restore(); // the last result has left the window: show the machine's own strip again
    return false;
}

// Stopping

void ReelRenderData::stopOn(const Column& column, bool isQuick, const Symbol* blank, Random& random)
{
    settle(isQuick);
    _isRestored = false;
    if (!isQuick)
        makeRoomForParts(column);
    writeColumn(column, blank, random);
}

void ReelRenderData::settle(bool isQuick)
{
    if (_state == STOPPED || (!isQuick && !isTurning()) || (!isQuick && _state == STOP_REQUESTED))
        return;
    if (!_isRestored)
        restore();
    const int top = int(_offset);
    if (isQuick) {
        _state = STOPPING;
        _stop = top;
        _speed = 0;
        return;
    }
    // The result is written just above the rows that can be visible, and above a tall symbol that begins there.
    int lift = 0;
    const int above = wrapped(top - MAX_SYMBOL_HEIGHT);
    if (const Symbol* symbol = symbolAt(above); isLarge(symbol)) {
        lift = 1 + segmentAt(above);
        if (!symbol->hasParts() && symbol->height == lift)
            lift = 0;
    }
    _state = STOP_REQUESTED;
    _stop = wrapped(top - _rows - lift);
}

void ReelRenderData::makeRoomForParts(const Column& column)
{
    int below = _stop + _rows;
    for (const Symbol* part = next(column.back()); part; part = next(part))
        --below;
    for (int steps = 0; previous(symbolAt(wrapped(below))) && steps < length(); ++steps)
        --below;
    _stop = wrapped(below - _rows);
}

void ReelRenderData::writeColumn(const Column& column, const Symbol* blank, Random& random)
{
    for (int row = 0; row < _rows; ++row) {
        const Symbol& symbol = *column[size_t(row)];
        writeRow(row, &symbol);
        const bool isTop = row == 0;
        if (isTop)
            cleanAbove(symbol, random);
        if (symbol.height > 1)
            row = completeTall(column, row);
        if (isTop && row == 0 && blank)
            keepBlanksApart(symbol, *blank);
    }
    int below = _rows;
    for (const Symbol* part = next(column.back()); part; part = next(part))
        writeRow(below++, part);
}

// Replaces the remains of a large symbol above the result, which the result would cut, by random single symbols.
void ReelRenderData::cleanAbove(const Symbol& top, Random& random)
{
    int row = -1;
    for (const Symbol* part = previous(&top); part; part = previous(part))
        writeRow(row--, part);
    const Symbol* old = symbolAt(wrapped(_stop + row));
    if (!old || (old->height <= 1 && !next(old)))
        return;
    const std::string base = old->baseName();
    for (int steps = 0; steps < length() - _rows; ++steps, --row) {
        const Symbol* each = symbolAt(wrapped(_stop + row));
        if (!each || each->baseName() != base)
            break;
        if (const Symbol* single = anySingle(random))
            writeRow(row, single);
    }
}

const ReelRenderData::Symbol* ReelRenderData::anySingle(Random& random) const
{
    std::vector<const Symbol*> small;
    for (const auto& each : _machine.symbols) {
        if (!isLarge(each.get()) && each->random)
            small.push_back(each.get());
    }
    return small.empty() ? nullptr : small[size_t(random.whole(0, int64_t(small.size()) - 1))];
}

// Writes all rows of a tall symbol, also those outside of the window. Returns its last row inside.
int ReelRenderData::completeTall(const Column& column, int row)
{
    const Symbol* symbol = column[size_t(row)];
    int end = row; // the row after its last one in the window
    while (end < _rows && column[size_t(end)] == symbol)
        writeRow(end++, symbol);
    int top = row, bottom = end - 1;
    for (int missing = symbol->height - (end - row); missing > 0; --missing)
        writeRow(end < _rows ? --top : ++bottom, symbol);

    // Remove the same symbol next to it: the two would be taken for one.
    auto part = [&](int at) {
        if (symbolAt(wrapped(_stop + at)) == symbol)
            writeRow(at, nullptr);
    };
    if (top <= 0)
        part(top - 1);
    if (bottom >= _rows - 1)
        part(bottom + 1);
    return end - 1;
}

// For strips on which every second place is blank: shifts the rest of the ring by one place if the alternation is broken.
void ReelRenderData::keepBlanksApart(const Symbol& top, const Symbol& blank)
{
    if ((&top == &blank) != (symbolAt(wrapped(_stop - 1)) == &blank))
        return;
    for (int row = -1; row > -length(); --row)
        writeRow(row, symbolAt(wrapped(_stop + row - 1)));
}

void ReelRenderData::writeRow(int row, const Symbol* symbol)
{
    _symbols[size_t(wrapped(_stop + row))] = symbol;
    isRewritten = true;
}

void ReelRenderData::write(int index, const Symbol* symbol)
{
    _symbols[size_t(wrapped(index))] = symbol;
    _isRestored = false;
    isRewritten = true;
}

}
