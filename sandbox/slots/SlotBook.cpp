#include "SlotBook.h"
#include "Hands.h"
#include "base/Error.h"
#include <algorithm>
#include <bit>
#include <ranges>

namespace house {

namespace {

constexpr const char* spinKinds[] = {"BET", "FREE", "SOCIAL"};

uint8_t spinsOf(const Value& rule)
{
    if (!rule["spinTypes"].size())
        return 0xFF;
    uint8_t spins = 0;
    for (const Value& type : rule["spinTypes"].items())
        spins |= uint8_t(1 << (std::ranges::find(spinKinds, type.text()) - spinKinds));
    return spins;
}

// Adds a payout to a prize. A MultiPayout contains several.
void addPayout(SlotBook::Prize& prize, const Value& payout, SlotBook::Entry& entry)
{
    const std::string_view type = payout["_type"].text();
    if (type == "MultiPayout") {
        for (const Value& each : payout["payouts"].items())
            addPayout(prize, each, entry);
    } else if (type == "MoneyPayout")
        prize.money += payout["amount"].toNumber();
    else if (type == "FreeSpinPayout")
        prize.freeSpins += payout["spins"].toInt32();
    else if (type == "SocialSpinPayout")
        prize.socialSpins += payout["spins"].toInt32();
    else if (type == "ProgressiveJackpotPayout")
        entry.kind = SlotBook::Entry::Jackpot;
    else if (type.ends_with("Bonus") || type == "PickBonusGame")
        prize.bonus = payout;
}

}

const SlotBook::Prize* SlotBook::Entry::prizeFor(int count) const
{
    const auto prize = std::ranges::find_if(prizes, [&](const Prize& each) { return each.count <= count; });
    return prize == prizes.end() ? nullptr : &*prize;
}

SlotBook::SlotBook(const Value& machine)
    : id(machine["id"].toInt32())
    , rows(machine["windowHeight"].toInt32())
    , bonusGame(machine["bonusGameClass"])
    , _lineBets(machine["validLineBetsByLevel"])
{
    for (const Value& symbol : machine["symbols"].items()) {
        if (symbol["wild"].truth() && wild < 0) {
            wild = int(names.size());
            isSticky = symbol["sticky"].truth();
        }
        _wilds |= uint64_t(symbol["wild"].truth()) << names.size();
        _wildable |= uint64_t(symbol["wildable"].truth()) << names.size();
        names.push_back(symbol["name"]);
        _heights.push_back(int(symbol["height"].numberOr(1)));
        hasTallSymbols |= _heights.back() > 1;
    }
    isHighLimit = machine["highLimit"].truth();
    isByHand = !machine.has("mainClass");
    if (names.empty() || names.size() > 64)
        throw DataError("a machine has up to 64 symbols", machine["id"]);
    quirks = Quirks(machine["house"], *this);

    for (const Value& gift : machine["mysteryGifts"].items())
        gifts.push_back(gift.toNumber());

    const Value& sets = machine["reels"]["sets"];
    if (machine["_type"].text().ends_with("BJSlotMachineSpec"))
        cards = std::make_shared<CardRules>(machine, names);
    reels = int(cards ? machine["windowWidth"].numberOr(5) : double(sets["BET"]["reelSymbolNames"].size()));
    if (!machine["paylines"].size())
        return; // a theme without reels to play
    if (reels < 1 || rows < 1 || size_t(reels) > Window::mostReels || size_t(reels * rows) > Window::mostCells)
        throw DataError("a machine has strips for its reels, and a window that shows them", machine["id"]);
    if (cards)
        _setNames = {"cards", "cards"};
    else {
        readStrips(sets["BET"], 0);
        readStrips(sets.has("FREE") ? sets["FREE"] : sets["BET"], 1);
    }

    for (const Value& line : machine["paylines"].items()) {
        if (line.size() != size_t(reels))
            throw DataError("a line has a row for each reel", line);
        std::vector<uint8_t> cells;
        for (int reel = 0; reel < reels; ++reel) {
            // Machines with a reel for each cell have lines that leave the window on the reels they don't use.
            if (const int row = line[size_t(reel)].toInt32(); row >= 0 && row < rows)
                cells.push_back(uint8_t(row * reels + reel));
        }
        lines.push_back(std::move(cells));
        paylines.push_back(line);
    }

    for (auto& pays : _linePays)
        pays.resize(names.size());
    for (const Value& entry : machine["paytable"].items())
        readEntry(entry);
    joinFaces();
    isPlain = machine["house"].isNone() && std::ranges::equal(faces, std::views::iota(size_t(0), names.size()));
}

void SlotBook::readStrips(const Value& set, size_t place)
{
    _setNames[place] = set["name"];
    for (const Value& strip : set["reelSymbolNames"].items()) {
        std::vector<uint8_t> symbols;
        for (const Value& name : strip.items()) {
            const int symbol = this->symbol(name.text());
            if (symbol < 0)
                throw DataError("there is no such symbol on this machine", name);
            symbols.push_back(uint8_t(symbol));
        }
        if (symbols.size() < size_t(rows) || symbols.size() > 255)
            throw DataError("a strip is as long as its window is high, and no longer than 255", _setNames[place]);
        // All rows of a tall symbol are named on the strip, one after the other. It can't begin at the strip's end.
        for (size_t at = 0; at < symbols.size();) {
            size_t end = at;
            while (end < symbols.size() && symbols[end] == symbols[at])
                ++end;
            if (const int height = _heights[symbols[at]]; height > 1 && end - at != size_t(height))
                throw DataError("a tall symbol stands in one piece", names[symbols[at]]);
            at = end;
        }
        for (int row = 0; row < rows; ++row)
            symbols.push_back(symbols[size_t(row)]);
        _strips[place].push_back(std::move(symbols));
    }
    if (_strips[place].size() != size_t(reels))
        throw DataError("all sets have the same number of strips", _setNames[place]);
}

void SlotBook::readEntry(const Value& from)
{
    const Value& rule = from["when"];
    const std::string_view type = rule["_type"].text();
    if (type == "BlackjackMatch")
        return; // see CardRules
    if (rule["counts"].size() == 0)
        return; // the entry is only shown in the paytable
    Entry entry{.kind = type == "LineMatch" ? Entry::OnLine
            : type == "LineMultiMatch"      ? Entry::MixedOnLine
                                            : Entry::Anywhere,
        .name = from["name"],
        .symbols = 0,
        .paysOnTotal = from["payoutWagerType"].text() == "TOTAL_BET",
        .countsColumns = type == "ColumnCountMatch",
        .spins = spinsOf(rule)};
    for (const Value& name : rule["symbols"].items()) {
        const int symbol = this->symbol(name.text());
        if (symbol < 0)
            throw DataError("there is no such symbol on this machine", name);
        entry.symbols |= uint64_t(1) << symbol;
    }
    for (size_t at = 0; at < rule["counts"].size(); ++at) {
        Prize prize{.count = rule["counts"][at].toInt32(), .money = from["pay"][at].numberOr(0)};
        addPayout(prize, from["payouts"][at], entry);
        hasSocialSpins |= prize.socialSpins > 0;
        entry.prizes.push_back(std::move(prize));
    }
    if (!std::ranges::is_sorted(entry.prizes, std::greater(), &Prize::count))
        throw DataError("the most symbols stand first", entry.name);

    if (entry.kind == Entry::MixedOnLine)
        mixedEntries.push_back(int(entries.size()));
    if (entry.kind == Entry::Anywhere)
        scatterEntries.push_back(int(entries.size()));
    entries.push_back(std::move(entry));
    for (int symbol = 0; entries.back().kind == Entry::OnLine && symbol < int(names.size()); ++symbol) {
        if (entries.back().symbols >> symbol & 1)
            payOnLines(symbol, int(entries.size()) - 1);
    }
}

void SlotBook::payOnLines(int symbol, int entry)
{
    for (int count = 1; count <= reels; ++count) {
        const Prize* prize = entries[size_t(entry)].prizeFor(count);
        for (const SpinKind kind : {SpinKind::Bet, SpinKind::Free}) {
            if (prize && entries[size_t(entry)].spins >> int(kind) & 1)
                _linePays[kind == SpinKind::Free][size_t(symbol)][size_t(count)] = {prize->money, entry};
        }
    }
}

// Makes symbols equal that always count alike: all wilds, and symbols that pay in any combination but never alone (the rows of a
// tall figure).
void SlotBook::joinFaces()
{
    for (int symbol = 0; symbol < int(names.size()); ++symbol)
        faces.push_back(uint8_t(isWild(symbol) ? wild : symbol));
    uint64_t alone = 0;
    for (const Entry& entry : entries)
        alone |= entry.kind == Entry::OnLine ? entry.symbols : 0;
    std::erase_if(mixedEntries, [&](int at) {
        const uint64_t symbols = entries[size_t(at)].symbols;
        if (symbols & alone)
            return false;
        const uint8_t face = faces[size_t(std::countr_zero(symbols))];
        for (size_t symbol = 0; symbol < names.size(); ++symbol) {
            if (symbols >> symbol & 1)
                faces[symbol] = face;
        }
        payOnLines(face, at);
        return true;
    });
}

int SlotBook::symbol(std::string_view name) const
{
    const auto found = std::ranges::find(names, name, &Value::text);
    return found == names.end() ? -1 : int(found - names.begin());
}

const SlotBook::Entry* SlotBook::jackpot() const
{
    const auto found = std::ranges::find(entries, Entry::Jackpot, &Entry::kind);
    return found == entries.end() ? nullptr : &*found;
}

const Value& SlotBook::symbolAbove(SpinKind kind, const Window& window, int reel) const
{
    const std::vector<uint8_t>& strip = strips(kind)[size_t(reel)];
    const size_t length = strip.size() - size_t(rows);
    return names[strip[(window.stops[size_t(reel)] + length - 1) % length]];
}

const Value& SlotBook::symbolBelow(SpinKind kind, const Window& window, int reel) const
{
    const std::vector<uint8_t>& strip = strips(kind)[size_t(reel)];
    return names[strip[(window.stops[size_t(reel)] + size_t(rows)) % (strip.size() - size_t(rows))]];
}

Value SlotBook::lineBets(int level) const
{
    double from = -1;
    Value bets = Value::list();
    for (const auto& [key, list] : _lineBets.entries()) {
        if (const double start = Value(std::string_view(key)).toNumber(); start <= level && start > from) {
            from = start;
            bets = list;
        }
    }
    return bets;
}

std::vector<int> SlotBook::reelsOf(int symbol) const
{
    std::vector<int> found;
    for (int reel = 0; reel < reels; ++reel) {
        if (std::ranges::count(strips(SpinKind::Bet)[size_t(reel)], symbol))
            found.push_back(reel);
    }
    return found;
}

namespace {

void turnReels(const SlotBook& book, SpinKind kind, Random& random, Window& window)
{
    const size_t reels = size_t(book.reels), rows = size_t(book.rows);
    uint8_t* cell = window.cells.data();
    for (const std::vector<uint8_t>& strip : book.strips(kind)) {
        const size_t stop = size_t(random.whole(0, int64_t(strip.size() - rows) - 1));
        window.stops[size_t(cell - window.cells.data())] = uint8_t(stop);
        for (size_t row = 0; row < rows; ++row)
            cell[row * reels] = strip[stop + row];
        ++cell;
    }
}

}

Window draw(const SlotBook& book, SpinKind kind, Random& random)
{
    Window window{.isDrawn = !book.cards};
    turnReels(book, kind, random, window);
    if (const int odds = book.quirks.specialOdds[size_t(kind)]; odds && random.whole(1, odds) == 1)
        window = drawSpecial(book, kind, random);
    return window;
}

Window drawSpecial(const SlotBook& book, SpinKind kind, Random& random)
{
    const auto isFit = [&](const Window& window) {
        int turning = 0;
        std::array<int, 64> seen{};
        for (int reel = 0; reel < book.reels; ++reel) {
            bool turns = false;
            for (int row = 0; row < book.rows; ++row) {
                const int symbol = window.cells[size_t(row * book.reels + reel)];
                turns |= book.quirks.isTurning(symbol);
                ++seen[size_t(symbol)];
            }
            turning += turns;
        }
        return turning >= book.quirks.specialReels && std::ranges::none_of(book.scatterEntries, [&](int at) {
            const SlotBook::Entry& entry = book.entries[size_t(at)];
            int count = 0;
            for (uint64_t symbols = entry.symbols; symbols; symbols &= symbols - 1)
                count += seen[size_t(std::countr_zero(symbols))];
            return entry.prizeFor(count) != nullptr;
        });
    };
    Window window;
    do
        turnReels(book, kind, random, window);
    while (!isFit(window));
    window.isSpecial = true;
    return window;
}

}
