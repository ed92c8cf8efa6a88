#pragma once
#include "Kept.h"
#include <map>
#include <string>

namespace house {

// What a player has paid, in dollars.
struct Spending {
    double total = kept("spent", total), largest = kept("largestPurchase", largest);
    double day = kept("spendingDay", day), thatDay = kept("spentThatDay", thatDay); // the last one on which he paid, and what
    std::map<std::string, std::map<int, int>> towardsFree
        = kept("towardsFree", towardsFree); // purchases by currency and price tier; below 0: the next one is free

    void add(double price, double now); // in epoch milliseconds
    double today(double now) const;
    Value counters() const;
};

}
