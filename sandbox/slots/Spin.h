#pragma once
#include "PickGame.h"
#include "Judge.h"

namespace house {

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
