#pragma once
#include "base/Value.h"

// The leaderboard of the current hour.
namespace house {

class Casino;
class Guest;

Value movers(const Guest&, Casino&); // all who have won something, best first; neighbours' winnings are random
int placeOnList(const Guest&, Casino&); // among the best six, as players see them; 0: he isn't there

}
