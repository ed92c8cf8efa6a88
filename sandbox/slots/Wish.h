#pragma once
#include "Judge.h"
#include "base/Error.h"

namespace house {

// What the next spin shall bring. In JSON: {"lose": true}, {"win": 2500}, {"symbols": "5xWhale", "line": 0}, {"freeSpins": true},
// {"bonus": [3, 5]} or {"bonus": true}, {"gift": 8} in total bets or {"gift": "spins"}, {"jackpot": true} or its {"jackpot":
// 50000},
// {"window": [["Rope", ...], ...]}, {"show": "Wild", "times": 2} for what the dice bring with so many in view, {"special": true}
// for a spin that turns symbols, and the course of a bonus game: {"tins": [300, "PICKS", "ADDITION"]}, {"wheel": 25} or {"wheel":
// "GOTO"}, {"bun": "plain"} or a number of buns, {"lane": "OVERRUN"}; where cards are dealt {"cards": ["Ah",
// "Kd", ...]}; with any of them, or alone, what the player finds:
// {"collectible": 410107}, {"event": {"_type": ...}}, how many neighbours give him a spin: {"social": 2}, or that he may stand
// them a drink: {"round": true}.
struct Wish {
    Value asked;

    static Wish lose() { return {Value::map({{"lose", true}})}; }
    static Wish win(double chips) { return {Value::map({{"win", chips}})}; }
    static Wish symbols(std::string_view code, int line = 0) { return {Value::map({{"symbols", code}, {"line", line}})}; }
    static Wish freeSpins() { return {Value::map({{"freeSpins", true}})}; }
    static Wish bonus(Value picks = true) { return {Value::map({{"bonus", std::move(picks)}})}; }

    static Wish read(const Value&); // DataError for what is none
    bool isOfReels() const; // else the dice decide them
    static Value bonusGame(const Value& asked); // how that shall go; none: it isn't wished
};

// The machine has no such spin. Of wished chips, what it can pay instead; 0: nothing.
struct Unplayable : DataError {
    Unplayable(const std::string& reason, const Value& wish, double below = 0, double above = 0);
    double below, above;
};

// A window that brings just that.
Window compose(const SlotBook&, const Wish&, const Stake&, Random&, SpinKind = SpinKind::Bet);

}
