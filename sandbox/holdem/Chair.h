#pragma once
#include "Neighbour.h"
#include <string>

namespace house {
class Guest;
}

namespace house::holdem {

// A seat at the table.
struct Chair {
    int seat = 0;
    Value who = {}; // as the client reads a player's identity; none: the seat is free
    const Temper* temper = nullptr; // only for neighbours
    Guest* guest = nullptr;
    double stack = 0;
    int idle = 0; // turns in a row that the player let pass
    bool isAway = false; // the client is silent: the table doesn't wait for this player

    bool isFree() const { return who.isNone(); }
    std::string id() const { return who["userId"].toText(); }
    bool hasChips() const { return !isFree() && stack > 0; }

    // Chips
    double buyIn = 0, coming = 0; // the last buy-in, and chips that come when the player has no cards any more
    double waitsUntil = 0; // until then the player may buy new chips, and keeps the seat
    bool hasPaid = false; // the entry of a tournament
    int place = 0; // in the tournament, when the player is out
};

}
