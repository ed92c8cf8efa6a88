#pragma once
#include "../Kept.h"
#include <vector>

namespace house {

class Guest;
class Shelf;

// A player's place in the players club.
struct Club {
    int tier = kept("tier", tier, 1); // it never falls
    int points = kept("vipPoints", points);
    int numEarned = kept("numEarned", numEarned); // rewards of points, counted for their ids

    int total(const Shelf&) const; // points: at least those of the tier
    void add(int points, const Shelf&); // may bring the next tier
};

// Points for the inbox. With friends: once for each of them, and the first one is named.
void earnPoints(Guest&, const Shelf&, const char* activity, double now, const std::vector<Value>& friends = {});

}
