#pragma once
#include "PickGame.h"
#include <vector>

namespace house {

// Ten pieces for a bed of 8 by 8 cells; the player says where each one falls. Wished pieces come first: "PIPE", "JAY3" with its
// quarter turns.
Value drawFlowerBed(double totalBet, Random&, const Value& wished = {});

double awardOf(const Value& bed, const std::vector<int>& columns); // by the left edge of each piece that has landed
double carefulAward(const Value& bed); // of somebody who looks one piece ahead

// What the machine remembers of it until the player has finished; none: there is nothing to finish.
Value bedState(const Value& bed);

}
