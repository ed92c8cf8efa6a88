#include "Quirks.h"
#include "SlotBook.h"
#include "base/Error.h"
#include <algorithm>

namespace house {

namespace {

constexpr std::string_view known[] = {"special", "grow", "hold", "times", "freeTimes", "doubles", "pearls", "game"};

int symbolNamed(const SlotBook& book, const Value& name)
{
    const int symbol = book.symbol(name.text());
    if (symbol < 0)
        throw DataError("there is no such symbol on this machine", name);
    return symbol;
}

// A wild covers a square of four cells: its own, the one below or above, and both on the next reel.
void grow(const SlotBook& book, const Window& window, Board& board)
{
    for (int reel = 0; reel < book.reels; ++reel) {
        for (int row = 0; row < book.rows; ++row) {
            if (!book.isWild(window.cells[size_t(row * book.reels + reel)]))
                continue;
            const int other = row < book.rows / 2 ? row + 1 : row - 1;
            for (int covered = reel; covered <= std::min(reel + 1, book.reels - 1); ++covered)
                board.cells[size_t(row * book.reels + covered)] = board.cells[size_t(other * book.reels + covered)]
                    = uint8_t(book.wild);
        }
    }
}

void hold(const SlotBook& book, Board& board, Marks& marks)
{
    for (size_t cell = 0; cell < size_t(book.rows * book.reels); ++cell) {
        marks.wilds |= int(book.isWild(board.window.cells[cell])) << cell;
        if (!(marks.wilds >> cell & 1))
            continue;
        board.cells[cell] = uint8_t(book.wild);
        if (book.isSticky)
            board.window.cells[cell] = uint8_t(book.wild);
    }
}

}

Quirks::Quirks(const Value& house, const SlotBook& book)
    : grows(house["grow"].truth())
    , holds(house["hold"].truth())
    , freeTimes(house["freeTimes"].numberOr(1))
    , doubles(house["doubles"].numberOr(1))
    , game(house["game"])
{
    for (const auto& [key, value] : house.entries()) {
        if (std::ranges::find(known, std::string_view(key)) == std::end(known))
            throw DataError("no machine does this", Value(std::string_view(key)));
    }
    for (const Value& each : house["times"].items())
        times.push_back(each.toNumber());

    for (size_t symbol = 0; symbol < book.names.size(); ++symbol)
        turns.push_back(uint8_t(symbol));
    const Value& special = house["special"];
    specialOdds = {special["bet"].toInt32(), special["free"].toInt32(), 0};
    specialReels = special["reels"].toInt32();
    told = special["tells"];
    tellsDrawn = special["tellsDrawn"].truth();
    for (const auto& [from, to] : special["turns"].entries())
        turns[size_t(symbolNamed(book, Value(std::string_view(from))))] = uint8_t(symbolNamed(book, to));

    if (const Value& pearls = house["pearls"]; !pearls.isNone()) {
        pearl = symbolNamed(book, pearls["symbol"]);
        pearlSpins = pearls["spins"].toInt32();
        for (const Value& at : pearls["at"].items())
            pearlsAt.push_back(at.toInt32());
    }
}

Board lay(const SlotBook& book, const Window& window, SpinKind kind, Marks& marks)
{
    Board board{.window = window, .cells = window.cells};
    if (book.isPlain)
        return board;
    const Quirks& quirks = book.quirks;
    const size_t count = size_t(book.rows * book.reels);
    for (size_t cell = 0; cell < count; ++cell) {
        uint8_t& symbol = board.window.cells[cell];
        if (window.isSpecial)
            symbol = quirks.turns[symbol];
        board.cells[cell] = book.faces[symbol];
    }
    if (quirks.grows)
        grow(book, window, board);
    if (quirks.holds && kind == SpinKind::Free)
        hold(book, board, marks);
    if (!quirks.times.empty()) {
        const auto wilds = size_t(std::count(board.cells.begin(), board.cells.begin() + ptrdiff_t(count), book.wild));
        board.times = wilds ? quirks.times[std::min(wilds, quirks.times.size()) - 1] : 1;
    }
    if (quirks.pearl >= 0 && kind == SpinKind::Free) {
        for (size_t cell = 0; cell < count && marks.pearls < quirks.pearlsAt.back(); ++cell) {
            if (window.cells[cell] == quirks.pearl)
                board.freeSpins += std::ranges::count(quirks.pearlsAt, ++marks.pearls) ? quirks.pearlSpins : 0;
        }
    }
    return board;
}

Value stateOf(const SlotBook& book, const Marks& marks)
{
    if (book.quirks.pearl >= 0)
        return pearlState(marks);
    if (!book.quirks.holds)
        return {};
    Value rows = Value::map();
    for (int row = 0; row < book.rows; ++row) {
        Value reels = Value::map();
        for (int reel = 0; reel < book.reels; ++reel) {
            if (marks.wilds >> (row * book.reels + reel) & 1)
                reels.set(std::to_string(reel), book.names[size_t(book.wild)]);
        }
        if (reels.size())
            rows.set(std::to_string(row), std::move(reels));
    }
    return Value::map({{"_type", "VorevClientState"}, {"stuckSymbols", rows}});
}

Value pearlState(const Marks& marks)
{
    return Value::map({{"_type", "DazeveriMachineState"}, {"pearlCount", marks.pearls}});
}

}
