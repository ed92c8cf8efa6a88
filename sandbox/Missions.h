#pragma once
#include "base/Value.h"

// Five missions for each day, and one for whoever has finished them all.
namespace house {

class Guest;
class Shelf;

void openMissions(Guest&, const Shelf&, double now); // of a day that has just begun
void judgeMissions(Guest&, const Shelf&, double now); // moves on and ends what he has earned, and tells him
void addMissions(const Guest&, const Shelf&, Value& record); // to the client's record of the player

}
