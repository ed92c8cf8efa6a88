#pragma once
#include "../Kept.h"
#include <map>

namespace house {

class Guest;
class Shelf;

// A player's tasks for one day: five missions, and a master mission for finishing them all.
struct Missions {
    bool areOn = kept("hasMissions", areOn); // the client shows either missions or the prize wheel
    double lastChange = kept("lastChange", lastChange, -1); // from one to the other, in days since 1970
    double day = kept("missionDay", day, -1); // days since 1970
    std::map<int, Value> all = kept("missions", all); // of that day, by id

    // On each day on which they come, players have either missions or the prize wheel. Called at the login.
    void takeTurns(double now);
};

void openMissions(Guest&, const Shelf&, double now); // chooses new missions when a day has begun
void judgeMissions(Guest&, const Shelf&, double now); // updates the progress, pays finished missions and tells the client
void addMissions(const Guest&, const Shelf&, Value& record); // adds them to the client's player record

}
