#pragma once
#include "base/Value.h"
#include <map>
#include <string>

namespace house {

// What a player has paid, in dollars.
struct Spending {
    double total = 0, largest = 0;
    double day = 0, thatDay = 0; // the last one on which he paid, and what
    std::map<std::string, std::map<int, int>> towardsFree; // purchases by currency and price tier; below 0: the next one is free

    void add(double price, double now); // in epoch milliseconds
    double today(double now) const;
    Value counters() const;
};

}
