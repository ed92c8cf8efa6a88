#pragma once
#include "Quirks.h"
#include "base/Random.h"
#include <memory>
#include <string>
#include <vector>

namespace house {

struct CardRules;

// The rules of a machine, read from its spec.
class SlotBook {
public:
    explicit SlotBook(const Value& machine); // throws DataError if the spec is inconsistent

    // The prize of a paytable entry for a number of symbols.
    struct Prize {
        int count = 0;
        double money = 0; // in line bets, or in total bets if the entry has paysOnTotal
        int freeSpins = 0;
        int socialSpins = 0; // for each neighbour
        Value bonus = {}; // rules of a bonus game
    };
    struct Entry {
        enum Kind { OnLine, MixedOnLine, Anywhere, Jackpot };
        Kind kind;
        Value name;
        uint64_t symbols; // a bit for each
        bool paysOnTotal, countsColumns;
        uint8_t spins; // a bit for each kind of spin in which it pays
        std::vector<Prize> prizes; // the highest count first

        const Prize* prizeFor(int count) const; // null if there are too few symbols
    };

    int id, rows, reels;
    bool isHighLimit = false;
    bool isByHand = false; // the client has its own screen for it
    Value bonusGame; // the client's class for its bonus game
    bool hasFlowerBed() const { return bonusGame.text().ends_with("BlockBonusView"); }
    bool hasTallSymbols = false; // symbols of several cells; the client adds the parts outside of the window
    bool isGrid() const { return rows == 1; } // each cell is a reel of its own
    std::vector<Value> names; // of the symbols
    int wild = -1; // stands for all wilds when lines are judged; -1: none
    bool isWild(int symbol) const { return _wilds >> symbol & 1; }
    bool isSticky = false; // the client draws a wild over the cell as long as it counts there
    std::vector<uint8_t> faces; // the symbol that each one counts as on lines; symbols that only pay together count as one
    Quirks quirks;
    bool isPlain = true; // no special rules: lines are judged on the window itself
    std::shared_ptr<const CardRules> cards; // only for machines that deal cards; the others have strips
    bool isWildable(int symbol) const { return _wildable >> symbol & 1; } // a wild can replace it
    std::vector<Entry> entries;
    std::vector<int> mixedEntries, scatterEntries; // indices in `entries`
    bool hasSocialSpins = false; // players give each other free spins here

    std::vector<double> gifts; // in total bets: prizes that a mystery gift may have instead of free spins
    const Entry* jackpot() const; // null for most machines

    std::vector<std::vector<uint8_t>> lines; // the cells of each line, from the left
    std::vector<Value> paylines; // the same, in the client's format

    using Strips = std::vector<std::vector<uint8_t>>; // by reel; the first rows are repeated at the end
    const Strips& strips(SpinKind kind) const { return _strips[kind == SpinKind::Free]; }
    const Value& setName(SpinKind kind) const { return _setNames[kind == SpinKind::Free]; }
    const Value& symbolAbove(SpinKind, const Window&, int reel) const;
    const Value& symbolBelow(SpinKind, const Window&, int reel) const;

    int symbol(std::string_view name) const; // -1 when there is none
    Value lineBets(int level) const; // ascending
    std::vector<int> reelsOf(int symbol) const; // the reels whose strips for paid spins have it

    // What a line pays for a number of equal symbols, in line bets, and the paytable entry.
    struct LinePay {
        double pay = 0;
        int entry = -1;
    };
    using LinePays = std::vector<std::array<LinePay, Window::mostReels + 1>>; // by symbol and count
    const LinePays& linePays(SpinKind kind) const { return _linePays[kind == SpinKind::Free]; }
    const LinePay& linePay(int symbol, int count) const { return _linePays[0][size_t(symbol)][size_t(count)]; } // for paid spins

private:
    void readStrips(const Value& set, size_t place);
    void readEntry(const Value&);
    void payOnLines(int symbol, int entry);
    void joinFaces();

    Value _lineBets;
    uint64_t _wildable = 0, _wilds = 0;
    std::array<Strips, 2> _strips; // paid, free
    std::array<Value, 2> _setNames;
    std::vector<int> _heights;
    std::array<LinePays, 2> _linePays; // paid, free
};

Window draw(const SlotBook&, SpinKind, Random&); // empty at machines that deal cards: see Hands.h
Window drawSpecial(const SlotBook&, SpinKind, Random&);

}
