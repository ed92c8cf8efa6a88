#include "Judge.h"
#include <bit>

namespace house {

namespace {

using Entry = SlotBook::Entry;
using Cells = std::array<uint8_t, Window::mostCells>;

// Equal symbols from the left, with wilds in their place. If the wilds alone pay more, they count instead.
SlotBook::LinePay judgeLine(
    const SlotBook& book, const SlotBook::LinePays& pays, const Cells& cells, const std::vector<uint8_t>& line, int& count)
{
    int symbol = book.wild, wilds = 0, all = 0;
    for (uint8_t cell : line) {
        const int here = cells[cell];
        if (here == book.wild && (symbol == book.wild || book.isWildable(symbol)))
            wilds += symbol == book.wild;
        else if (symbol == book.wild && (!all || book.isWildable(here)))
            symbol = here;
        else if (here != symbol)
            break;
        ++all;
    }
    SlotBook::LinePay best;
    if (symbol >= 0)
        best = pays[size_t(symbol)][size_t(count = all)];
    if (wilds) {
        if (const SlotBook::LinePay& own = pays[size_t(book.wild)][size_t(wilds)]; own.pay > best.pay) {
            best = own;
            count = wilds;
        }
    }
    return best;
}

int countMixed(const SlotBook& book, const Cells& cells, const std::vector<uint8_t>& line, uint64_t symbols)
{
    int count = 0;
    for (uint8_t cell : line) {
        const int here = cells[cell];
        if (here != book.wild && !(symbols >> here & 1))
            break;
        ++count;
    }
    return count;
}

// Lines are judged on the board with all wilds, everything else on the visible window.
std::vector<Win> judge(const SlotBook& book, const Cells& board, const Cells& inView, const Stake& stake, SpinKind kind)
{
    std::vector<Win> wins;
    const SlotBook::LinePays& pays = book.linePays(kind);
    const double times = kind == SpinKind::Free ? book.quirks.freeTimes : 1;
    for (size_t at = 0; at < stake.lines; ++at) {
        int count = 0;
        SlotBook::LinePay best = judgeLine(book, pays, board, book.lines[at], count);
        for (int mixed : book.mixedEntries) {
            const int all = countMixed(book, board, book.lines[at], book.entries[size_t(mixed)].symbols);
            const SlotBook::Prize* prize = book.entries[size_t(mixed)].prizeFor(all);
            if (prize && prize->money > best.pay) {
                best = {prize->money, mixed};
                count = all;
            }
        }
        if (best.pay <= 0)
            continue;
        for (int cell = 0; cell < count && book.quirks.doubles > 1; ++cell)
            best.pay *= board[book.lines[at][size_t(cell)]] == book.wild ? book.quirks.doubles : 1;
        wins.push_back({best.entry, int(at), count, best.pay * stake.lineBet * times, nullptr});
    }

    std::array<uint8_t, 64> seen{};
    for (size_t cell = 0; cell < size_t(book.reels * book.rows); ++cell)
        ++seen[inView[cell]];
    for (int at : book.scatterEntries) {
        const Entry& entry = book.entries[size_t(at)];
        int count = 0;
        for (uint64_t symbols = entry.symbols; symbols; symbols &= symbols - 1)
            count += seen[size_t(std::countr_zero(symbols))];
        const SlotBook::Prize* prize = entry.spins >> int(kind) & 1 ? entry.prizeFor(count) : nullptr;
        if (prize)
            wins.push_back({at, -1, count, prize->money * (entry.paysOnTotal ? stake.total() : stake.lineBet) * times, prize});
    }
    return wins;
}

}

std::vector<Win> judge(const SlotBook& book, const Board& board, const Stake& stake, SpinKind kind)
{
    return judge(book, board.cells, board.window.cells, stake, kind);
}

std::vector<Win> judge(const SlotBook& book, const Window& window, const Stake& stake, SpinKind kind)
{
    if (book.isPlain)
        return judge(book, window.cells, window.cells, stake, kind);
    Marks none;
    return judge(book, lay(book, window, kind, none), stake, kind);
}

}
