#pragma once
#include "base/Random.h"
#include "base/Value.h"

namespace house {

// A bonus game of picks, decided before the player sees it: which item he touches changes nothing.
struct PickGame {
    Value result; // as the client plays it
    double payout = 0;
};

// With wished prizes, in multiples of the bet, the first picks are these; DataError when they aren't on the board.
PickGame drawPicks(const Value& rules, double bet, Random&, const Value& wished = {});

}
