#pragma once
#include "base/Value.h"

// Tasks for guests. Each counts from the moment at which it begins.
namespace house {

class Guest;
class Shelf;

void judgeQuests(Guest&, const Shelf&, double now); // begins, moves on and ends what he has earned, and tells him
Value questStates(const Guest&, const Shelf&); // by id, as the client's records

}
