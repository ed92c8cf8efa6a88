#pragma once
#include "PickGame.h"
#include <vector>

namespace house {

// A bonus game of skill: ten falling pieces on a board of 8 by 8 cells; the player chooses the column of each. Wished pieces come
// first, as "PIPE" or "JAY3" (type and quarter turns).
Value drawFlowerBed(double totalBet, Random&, const Value& wished = {});

// The columns are those of the pieces' left edges, in their order.
double awardOf(const Value& bed, const std::vector<int>& columns);
double carefulAward(const Value& bed); // what a player who looks one piece ahead would win

// The machine's state until the player has finished; undefined `bed`: no game is open.
Value bedState(const Value& bed);

}
