#pragma once
#include "Judge.h"
#include "base/Error.h"

namespace house {

// A wished result of the next spin, with one of these:
//     {"lose": true}
//     {"win": 2500}
//     {"symbols": "5xWhale", "line": 0}
//     {"window": [["Rope", ...], ...]}        all symbols in view
//     {"show": "Wild", "times": 2}            a random spin with two wilds in view
//     {"special": true}                       a spin that changes symbols
//     {"freeSpins": true}
//     {"gift": 8} or {"gift": "spins"}        the content of a mystery gift: total bets, or free spins
//     {"jackpot": true} or {"jackpot": 50000}
//     {"cards": ["Ah", "Kd", ...]}            at machines that deal cards
//     {"bonus": true} or {"bonus": [3, 5]}    the bonus game, with its first prizes
//     {"tins": [300, "PICKS", "ADDITION"]}, {"wheel": 25}, {"wheel": "GOTO"}, {"bun": "plain"}, {"bun": 2}, {"lane": "OVERRUN"}:
//                                             the bonus games of some machines
// These can be added, or used alone:
//     {"collectible": 410107}
//     {"event": {"_type": ...}}               for the client
//     {"social": 2}                           two neighbours each give a free spin
//     {"round": true}                         an offer to buy drinks for friends
struct Wish {
    Value asked;

    static Wish lose() { return {Value::map({{"lose", true}})}; }
    static Wish win(double chips) { return {Value::map({{"win", chips}})}; }
    static Wish symbols(std::string_view code, int line = 0) { return {Value::map({{"symbols", code}, {"line", line}})}; }
    static Wish freeSpins() { return {Value::map({{"freeSpins", true}})}; }
    static Wish bonus(Value picks = true) { return {Value::map({{"bonus", std::move(picks)}})}; }

    static Wish read(const Value&); // throws DataError for an unknown wish
    bool isOfReels() const; // the wish decides the symbols; false: they are random
    static Value bonusGame(const Value& asked); // the part about a bonus game; undefined: none
};

// Thrown if the machine can't show a wished spin. For a wished win, the nearest possible ones; 0: none.
struct Unplayable : DataError {
    Unplayable(const std::string& reason, const Value& wish, double below = 0, double above = 0);
    double below, above;
};

// A window with exactly the wished result.
Window compose(const SlotBook&, const Wish&, const Stake&, Random&, SpinKind = SpinKind::Bet);

}
