#pragma once
#include "base/Value.h"

// Five missions for each day, and a master mission for finishing them all.
namespace house {

class Guest;
class Shelf;

void openMissions(Guest&, const Shelf&, double now); // chooses new missions when a day has begun
bool areMissionsUnderWay(const Guest&, double now); // the guest has begun some of today's
void judgeMissions(Guest&, const Shelf&, double now); // updates the progress, pays finished missions and tells the client
void addMissions(const Guest&, const Shelf&, Value& record); // adds them to the client's player record

}
