#pragma once
#include "base/Value.h"

// The leaderboards of the current hour: at the slot machines, and at the blackjack tables.
namespace house {

class Casino;
class Guest;

// All who have won something, best first. Neighbours' winnings are random.
Value movers(const Guest&, Casino&, bool atTables);
// Completes the news of the guest's place among the best six, and tells friends of a better one. Undefined if the place is the
// same, or the guest has heard of it minutes ago. A prize also lies in the inbox.
Value placeNews(Guest&, Casino&, Value event, bool hasPrize);

}
