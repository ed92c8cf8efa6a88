#pragma once
#include "Neighbour.h"
#include <string>

namespace house {
class Guest;
}

namespace house::holdem {

// A place at the table.
struct Chair {
    int seat = 0;
    Value who = {}; // as the client takes a player; none: it is free
    const Temper* temper = nullptr; // of a neighbour
    Guest* guest = nullptr;
    double stack = 0;
    int idle = 0; // times that he didn't act
    bool isAway = false; // silent for too long: nobody waits for him

    bool isFree() const { return who.isNone(); }
    std::string id() const { return who["userId"].toText(); }
    bool hasChips() const { return !isFree() && stack > 0; }

    // Chips, as they come and go
    double buyIn = 0, coming = 0; // the last one; what he brings after this hand
    double waitsUntil = 0; // for new chips
    bool hasPaid = false; // for a tournament
    int place = 0; // in the tournament, when the player is out
};

}
