#pragma once
#include "base/Dictionary.h"
#include "base/Object.h"
#include <cstdint>
#include <string>

namespace service {

// Counts what players do between two ads, for the whole run, whoever plays.
struct AdCounters : Object {
    struct Trigger {
        int32_t count, cap; // a cap of 0 or less: never
        bool add(); // true when an ad is due, and the count begins anew
    };
    Trigger spins{30, 50}, hands{0, 15}, videoPokerHands{0, 50}, exits{1, 2};
    int32_t minLevel = 5;
    void setLimits(const Dictionary<std::string, int32_t>& limits); // of the game's settings
};

}
