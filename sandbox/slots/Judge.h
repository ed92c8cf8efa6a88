#pragma once
#include "SlotBook.h"
#include <tuple>

namespace house {

// What a spin is played with. Lines count from the machine's first.
struct Stake {
    size_t lines = 0;
    double lineBet = 0;
    double total() const { return double(lines) * lineBet; }
    auto parts() { return std::tie(lines, lineBet); }
};

struct Win {
    int entry; // of the paytable
    int line; // -1: the symbols lie anywhere
    int count; // of symbols
    double payout; // without the bonus game's, and before the board multiplies it
    const SlotBook::Prize* prize; // what else it brings; none on lines
};

// Lines in their order, then all that counts anywhere. A line that isn't named has lost.
std::vector<Win> judge(const SlotBook&, const Board&, const Stake&, SpinKind);
std::vector<Win> judge(const SlotBook&, const Window&, const Stake&, SpinKind); // with nothing left there by other spins

}
