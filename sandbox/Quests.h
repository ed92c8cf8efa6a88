#pragma once
#include "base/Value.h"

// Quests. What a player does counts from the moment at which a quest begins, his level and what he owns as they are.
namespace house {

class Guest;
class Shelf;

// Begins quests, updates the progress, pays finished ones and tells the client.
void judgeQuests(Guest&, const Shelf&, double now);
Value questStates(const Guest&, const Shelf&); // by id, as the client's records

}
