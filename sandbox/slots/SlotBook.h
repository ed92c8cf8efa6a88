#pragma once
#include "Quirks.h"
#include "base/Random.h"
#include <memory>
#include <string>
#include <vector>

namespace house {

struct CardRules;

// A machine as the house reads it, from the very record that the client receives.
class SlotBook {
public:
    explicit SlotBook(const Value& machine); // DataError for one that cannot be judged

    // What an entry of the paytable gives for so many symbols.
    struct Prize {
        int count = 0;
        double money = 0; // in line bets, or in total bets
        int freeSpins = 0;
        int socialSpins = 0; // for each neighbour
        Value bonus = {}; // the game that begins
    };
    struct Entry {
        enum Kind { OnLine, MixedOnLine, Anywhere, Jackpot };
        Kind kind;
        Value name;
        uint64_t symbols; // a bit for each
        bool paysOnTotal, countsColumns;
        uint8_t spins; // a bit for each kind in which it counts
        std::vector<Prize> prizes; // the most symbols first

        const Prize* prizeFor(int count) const; // none for too few
    };

    int id, rows, reels;
    bool isHighLimit = false;
    bool isByHand = false; // the client has a screen of its own for it
    Value bonusGame; // the class of its game
    bool hasFlowerBed() const { return bonusGame.text().ends_with("BlockBonusView"); }
    bool hasTallSymbols = false; // the client completes those that the window cuts
    bool isGrid() const { return rows == 1; } // each cell is a reel of its own
    std::vector<Value> names; // of the symbols
    int wild = -1; // on lines all wilds are this one
    bool isWild(int symbol) const { return _wilds >> symbol & 1; }
    bool isSticky = false; // the wild lies over its cell as long as it counts there
    std::vector<uint8_t> faces; // as what each symbol counts on lines: some only pay together
    Quirks quirks;
    bool isPlain = true; // lines are judged on what is in view
    std::shared_ptr<const CardRules> cards; // of a machine that deals them; the others have strips
    bool isWildable(int symbol) const { return _wildable >> symbol & 1; } // the wild may stand in for it
    std::vector<Entry> entries;
    std::vector<int> mixedEntries, scatterEntries; // their places
    bool hasSocialSpins = false; // players here give each other spins

    std::vector<double> gifts; // in total bets: what may lie in a mystery instead of its free spins
    const Entry* jackpot() const; // none at most machines

    std::vector<std::vector<uint8_t>> lines; // the cells that each one crosses, from the left
    std::vector<Value> paylines; // the same, as the client names them

    using Strips = std::vector<std::vector<uint8_t>>; // by reel, each with its first rows once more at its end
    const Strips& strips(SpinKind kind) const { return _strips[kind == SpinKind::Free]; }
    const Value& setName(SpinKind kind) const { return _setNames[kind == SpinKind::Free]; }
    const Value& symbolAbove(SpinKind, const Window&, int reel) const;
    const Value& symbolBelow(SpinKind, const Window&, int reel) const;

    int symbol(std::string_view name) const; // -1 when there is none
    Value lineBets(int level) const; // ascending
    std::vector<int> reelsOf(int symbol) const; // on whose strips for paid spins it stands

    // What a line pays for a symbol by its count, in line bets, and which entry says so.
    struct LinePay {
        double pay = 0;
        int entry = -1;
    };
    using LinePays = std::vector<std::array<LinePay, Window::mostReels + 1>>; // by symbol and count
    const LinePays& linePays(SpinKind kind) const { return _linePays[kind == SpinKind::Free]; }
    const LinePay& linePay(int symbol, int count) const { return _linePays[0][size_t(symbol)][size_t(count)]; } // in paid spins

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

Window draw(const SlotBook&, SpinKind, Random&); // empty where cards are dealt
Window drawSpecial(const SlotBook&, SpinKind, Random&);

}
