#pragma once
#include "base/Dictionary.h"
#include "base/Object.h"
#include <cstdint>
#include <string>

namespace service {

// Counts what players do between two ads, for the whole run of the program, also across logins.
struct AdCounters : Object {
    struct Trigger {
        int32_t count, cap; // cap 0 or less: no ads
        bool add(); // returns true and starts again from 0 when an ad is due
    };
    Trigger spins{30, 50}, hands{0, 15}, videoPokerHands{0, 50}, exits{1, 2};
    int32_t minLevel = 5;
    void setLimits(const Dictionary<std::string, int32_t>& limits); // from the game's settings
};

}
