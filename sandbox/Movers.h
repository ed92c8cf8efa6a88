#pragma once
#include "base/Value.h"

// The leaderboards of the current hour: at the slot machines, and at the blackjack tables.
namespace house {

class Casino;
class Guest;

// All who have won something, best first. Neighbours' winnings are random.
Value movers(const Guest&, Casino&, bool atTables);
int placeOnList(const Guest&, Casino&); // among the best six at slot machines, as players see them; 0: he isn't there

}
