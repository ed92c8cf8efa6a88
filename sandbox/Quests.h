#pragma once
#include "base/Value.h"

// Quests. Progress counts from the moment at which a quest begins.
namespace house {

class Guest;
class Shelf;

// Begins quests, updates the progress, pays finished ones and tells the client.
void judgeQuests(Guest&, const Shelf&, double now);
Value questStates(const Guest&, const Shelf&); // by id, as the client's records

}
