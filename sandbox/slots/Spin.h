#pragma once
#include "PickGame.h"
#include "Judge.h"

namespace house {

// The game that a machine brings. The flower bed pays nothing yet: the player has to play it.
PickGame drawBonus(const SlotBook&, const Value& rules, const Stake&, Random&, const Value& wished = {});

// One spin from the window to its record, as the client plays it back. Money has not moved yet.
struct Spin {
    SpinKind kind;
    Window window;
    Stake stake;
    std::vector<Win> wins = {};
    Value outcomes = {};
    double payout = 0;
    int freeSpins = 0; // that it wins

    // With wished prizes of a bonus game, if it brings one.
    void judge(const SlotBook&, Random&, const Value& picks = {});
    Value record(const SlotBook&) const;
};

}
