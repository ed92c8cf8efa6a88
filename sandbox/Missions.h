#pragma once
#include "base/Value.h"

// Five missions for each day, and a master mission for finishing them all.
namespace house {

class Guest;
class Shelf;

void openMissions(Guest&, const Shelf&, double now); // chooses new missions when a day has begun
// On each day on which the guest comes, he has either missions or the prize wheel. Called at the login.
void takeTurns(Guest&, double now);
void judgeMissions(Guest&, const Shelf&, double now); // updates the progress, pays finished missions and tells the client
void addMissions(const Guest&, const Shelf&, Value& record); // adds them to the client's player record

}
