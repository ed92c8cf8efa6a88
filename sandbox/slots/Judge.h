#pragma once
#include "SlotBook.h"
#include <tuple>

namespace house {

// The bet of a spin. The first `lines` lines of the machine are played.
struct Stake {
    size_t lines = 0;
    double lineBet = 0;
    double total() const { return double(lines) * lineBet; }
    auto parts() { return std::tie(lines, lineBet); }
};

struct Win {
    int entry; // of the paytable, as an index in SlotBook::entries
    int line; // -1: the symbols lie anywhere
    int count; // of symbols
    double payout; // without bonus games, and before the board's multiplier
    const SlotBook::Prize* prize; // free spins and bonus games; null for lines
};

// Winning lines in their order, then wins of symbols anywhere.
std::vector<Win> judge(const SlotBook&, const Board&, const Stake&, SpinKind);
std::vector<Win> judge(const SlotBook&, const Window&, const Stake&, SpinKind); // without wilds or pearls from earlier spins

}
