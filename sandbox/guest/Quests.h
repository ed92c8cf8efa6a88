#pragma once
#include "../Kept.h"
#include <map>

namespace house {

class Guest;
class Shelf;

// A player's quests. What the player does counts from the moment at which a quest begins, level and possessions as they are.
struct Quests {
    bool areOn = false;
    std::map<int, Value> begun = kept("quests", begun); // by id
};

// Begins quests, updates the progress, pays finished ones and tells the client.
void judgeQuests(Guest&, const Shelf&, double now);
Value questStates(const Guest&, const Shelf&); // by id, as the client's records

}
