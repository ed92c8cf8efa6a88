#pragma once
#include "base/Value.h"

// The leaderboard of the current hour.
namespace house {

class Guest;
class Shelf;

Value movers(const Guest&, const Shelf&, double now); // all who have won something, best first; neighbours' winnings are random
int placeOnList(const Guest&, const Shelf&, double now); // among the best six, as players see them; 0: he isn't there

}
