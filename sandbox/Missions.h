#pragma once
#include "base/Value.h"

// Five missions for each day, and a master mission for finishing them all.
namespace house {

class Guest;
class Shelf;

void openMissions(Guest&, const Shelf&, double now); // chooses new missions when a day has begun
// Missions and the prize wheel take turns, by the days on which the guest comes. False: it's the wheel's turn today.
bool isDayOfMissions(Guest&, double now);
void judgeMissions(Guest&, const Shelf&, double now); // updates the progress, pays finished missions and tells the client
void addMissions(const Guest&, const Shelf&, Value& record); // adds them to the client's player record

}
