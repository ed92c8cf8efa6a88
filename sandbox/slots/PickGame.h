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

// One pick a stage, each prize at its own odds: a list for each stage. The next stage comes only after a GOTO.
PickGame drawWheel(const Value& rules, const Value& odds, double bet, Random&, const Value& wished = {});

// Prizes are fiftieths of the bet. Some raise a multiplier, for what was found before too, and some give more picks.
PickGame drawTins(const Value& rules, double bet, Random&, const Value& wished = {});

}
