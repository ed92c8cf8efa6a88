#include "Wish.h"
#include "base/Numbers.h"
#include <algorithm>
#include <charconv>

namespace house {

namespace {

constexpr std::string_view ofReels[]
    = {"lose", "win", "symbols", "freeSpins", "gift", "jackpot", "window", "show", "special", "cards"},
    ofBonusGames[] = {"bonus", "tins", "wheel", "bun", "lane"},
    besides[] = {"line", "times", "collectible", "event", "social", "round"};

// A number of equal symbols: from the left on a line, or anywhere if line is -1.
struct Aim {
    int symbol = -1, count = 0, line = -1;
};

Aim aimAt(const SlotBook& book, const Value& wish)
{
    const std::string_view code = wish["symbols"].text();
    Aim aim;
    const auto [end, error] = std::from_chars(code.data(), code.data() + code.size(), aim.count);
    const size_t x = size_t(end - code.data());
    if (error == std::errc() && x < code.size() && code[x] == 'x')
        aim.symbol = book.symbol(code.substr(x + 1));
    if (aim.symbol < 0 || aim.count < 1 || aim.count > book.reels)
        throw Unplayable("the machine has no such symbols", wish);
    if (book.linePay(aim.symbol, book.reels).pay > 0)
        aim.line = wish["line"].toInt32();
    return aim;
}

// The smallest number of symbols that brings free spins, or the bonus game.
Aim aimAt(const SlotBook& book, const Value& wish, bool (*isMeant)(const SlotBook::Prize&))
{
    for (int at : book.scatterEntries) {
        const SlotBook::Entry& entry = book.entries[size_t(at)];
        if (isMeant(entry.prizes.back()))
            return {.symbol = std::countr_zero(entry.symbols), .count = entry.prizes.back().count};
    }
    throw Unplayable("the machine has nothing of the kind", wish);
}

Aim aimAtJackpot(const SlotBook& book, const Value& wish)
{
    if (!book.jackpot())
        throw Unplayable("the machine has no jackpot", wish);
    return {.symbol = std::countr_zero(book.jackpot()->symbols), .count = book.reels, .line = wish["line"].toInt32()};
}

Aim aimAtChips(const SlotBook& book, const Value& wish, const Stake& stake)
{
    const double chips = wish["win"].toNumber();
    double below = 0, above = INFINITY;
    for (int symbol = 0; symbol < int(book.names.size()); ++symbol) {
        for (int count = 1; count <= book.reels && symbol != book.wild; ++count) {
            const double pay = book.linePay(symbol, count).pay * stake.lineBet;
            if (pay == chips)
                return {.symbol = symbol, .count = count, .line = 0};
            if (pay < chips)
                below = std::max(below, pay);
            else
                above = std::min(above, pay);
        }
    }
    throw Unplayable("no line pays this; the nearest are " + numberText(below) + " and " + numberText(above), wish, below,
        std::isfinite(above) ? above : 0);
}

Window readWindow(const SlotBook& book, const Value& wish)
{
    Window window{.isDrawn = false};
    const Value& rows = wish["window"];
    for (size_t cell = 0; cell < size_t(book.rows * book.reels); ++cell) {
        const int symbol = book.symbol(rows[cell / size_t(book.reels)][cell % size_t(book.reels)].text());
        if (symbol < 0)
            throw Unplayable("this is no window of the machine", wish);
        window.cells[cell] = uint8_t(symbol);
    }
    return window;
}

// Draws at random until the wished number of a symbol is in view.
Window drawWith(const SlotBook& book, const Value& wish, SpinKind kind, Random& random)
{
    const int symbol = book.symbol(wish["show"].text());
    const auto times = ptrdiff_t(wish["times"].numberOr(1));
    for (int attempt = 0; symbol >= 0 && attempt < 1'000'000; ++attempt) {
        const Window window = draw(book, kind, random);
        if (!window.isSpecial && std::count(window.cells.begin(), window.cells.begin() + book.rows * book.reels, symbol) == times)
            return window;
    }
    throw Unplayable("so many are never in view", wish);
}

// Symbols to fill the other cells: those that pay on lines and are neither wild, tall nor wished. Neighbouring reels use
// different parts of them, so that they never form a line.
std::array<std::vector<uint8_t>, 2> fillers(const SlotBook& book, const Aim& aim)
{
    uint64_t together = 0;
    for (int mixed : book.mixedEntries)
        together |= book.entries[size_t(mixed)].symbols;
    uint64_t jackpot = 0;
    for (const SlotBook::Entry& entry : book.entries)
        jackpot |= entry.kind == SlotBook::Entry::Jackpot ? entry.symbols : 0;
    std::array<std::vector<uint8_t>, 2> parts;
    size_t next = 0;
    for (int symbol = 0; symbol < int(book.names.size()); ++symbol) {
        const bool isMixed = together >> symbol & 1, isWishedTogether = aim.symbol >= 0 && (together >> aim.symbol & 1);
        const bool isTall = std::ranges::count(book.faces, book.faces[size_t(symbol)]) > 1;
        if (book.isWild(symbol) || isTall || symbol == aim.symbol || (jackpot >> symbol & 1) || (isMixed && isWishedTogether)
            || book.linePay(symbol, book.reels).pay <= 0)
            continue;
        parts[isMixed ? 0 : next++ % 2].push_back(uint8_t(symbol));
    }
    return parts;
}

std::vector<size_t> cellsOf(const SlotBook& book, const Aim& aim, Random& random)
{
    if (aim.count == 0)
        return {};
    if (aim.line >= 0) {
        const std::vector<uint8_t>& line = book.lines[size_t(aim.line)];
        return {line.begin(), line.begin() + std::min(aim.count, int(line.size()))};
    }
    std::vector<int> reels = book.reelsOf(aim.symbol);
    std::vector<size_t> cells;
    while (int(cells.size()) < aim.count && !reels.empty()) {
        const auto reel = reels.begin() + random.whole(0, int64_t(reels.size()) - 1);
        cells.push_back(size_t(random.whole(0, book.rows - 1) * book.reels + *reel));
        reels.erase(reel);
    }
    return cells;
}

bool brings(const std::vector<Win>& wins, const SlotBook& book, const Aim& aim)
{
    if (aim.count == 0)
        return wins.empty();
    const bool isPaid = aim.line < 0 || book.linePay(aim.symbol, aim.count).pay > 0;
    return isPaid ? wins.size() == 1 && wins[0].line == aim.line && wins[0].count == aim.count : wins.empty();
}

}

Wish Wish::read(const Value& wish)
{
    auto isKnown = [](const Value::Entry& entry) {
        return std::ranges::find(ofReels, std::string_view(entry.key)) != std::end(ofReels)
            || std::ranges::find(ofBonusGames, std::string_view(entry.key)) != std::end(ofBonusGames)
            || std::ranges::find(besides, std::string_view(entry.key)) != std::end(besides);
    };
    if (!wish.size() || !std::ranges::all_of(wish.entries(), isKnown))
        throw DataError("nobody can wish this of a spin", wish);
    return {wish};
}

bool Wish::isOfReels() const
{
    return std::ranges::any_of(ofReels, [&](std::string_view key) { return asked.has(key); }) || !bonusGame(asked).isNone();
}

Value Wish::bonusGame(const Value& asked)
{
    const auto named = std::ranges::find_if(ofBonusGames, [&](std::string_view key) { return asked.has(key); });
    return named == std::end(ofBonusGames) ? Value() : asked[*named];
}

Unplayable::Unplayable(const std::string& reason, const Value& wish, double below, double above)
    : DataError(reason, wish)
    , below(below)
    , above(above)
{
}

Window compose(const SlotBook& book, const Wish& wish, const Stake& stake, Random& random, SpinKind kind)
{
    const Value& asked = wish.asked;
    if (asked.has("window"))
        return readWindow(book, asked);
    if (asked.has("show"))
        return drawWith(book, asked, kind, random);
    if (asked.has("special")) {
        if (!book.quirks.specialOdds[size_t(kind)])
            throw Unplayable("the machine has no such spin", asked);
        return drawSpecial(book, kind, random);
    }
    const Aim aim = asked.has("symbols") ? aimAt(book, asked)
        : asked.has("jackpot")           ? aimAtJackpot(book, asked)
        : asked.has("freeSpins") || asked.has("gift")
        ? aimAt(book, asked, [](const SlotBook::Prize& prize) { return prize.freeSpins > 0; })
        : !Wish::bonusGame(asked).isNone()
        ? aimAt(book, asked, [](const SlotBook::Prize& prize) { return !prize.bonus.isNone(); })
        : asked["win"].toNumber() > 0 ? aimAtChips(book, asked, stake)
                                      : Aim{};
    if (aim.line >= int(stake.lines))
        throw Unplayable("this line is not played", asked);

    if (asked.has("gift") && book.gifts.empty())
        throw Unplayable("the machine has no gifts", asked);

    const auto parts = fillers(book, aim);
    for (int attempt = 0; attempt < 100; ++attempt) {
        Window window{.isDrawn = false};
        for (size_t cell = 0; cell < size_t(book.rows * book.reels); ++cell) {
            const std::vector<uint8_t>& part = parts[cell % size_t(book.reels) % 2];
            window.cells[cell] = part[size_t(random.whole(0, int64_t(part.size()) - 1))];
        }
        for (size_t cell : cellsOf(book, aim, random))
            window.cells[cell] = uint8_t(aim.symbol);
        if (brings(judge(book, window, stake, SpinKind::Bet), book, aim))
            return window;
    }
    throw Unplayable("these symbols always bring more", asked);
}

}
