#pragma once
#include "base/Random.h"
#include "base/Value.h"

namespace house {

// A bonus game that is decided before the player sees it: it makes no difference which item they tap.
struct PickGame {
    Value result; // as the client plays it back
    double payout = 0;
};

// Wished are the first prizes, in multiples of the bet; throws DataError if the board doesn't have them.
PickGame drawPicks(const Value& rules, double bet, Random&, const Value& wished = {});

// One pick for each stage; `odds` has the weights of its prizes. The next stage only follows after a GOTO prize.
PickGame drawWheel(const Value& rules, const Value& odds, double bet, Random&, const Value& wished = {});

// Prizes are fiftieths of the bet. Some raise a multiplier, which also applies to earlier prizes, and some give more picks.
PickGame drawTins(const Value& rules, double bet, Random&, const Value& wished = {});

}
