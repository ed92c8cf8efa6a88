#pragma once
#include "../Kept.h"
#include <map>
#include <string>

namespace house {

// What a player has paid, in dollars.
struct Spending {
    double total = kept("spent", total), largest = kept("largestPurchase", largest);
    // The last day with a purchase, and the sum of that day.
    double day = kept("spendingDay", day), thatDay = kept("spentThatDay", thatDay);
    // Purchases by currency and price tier, counted towards a free one; below 0: the next one is free.
    std::map<std::string, std::map<int, int>> towardsFree = kept("towardsFree", towardsFree);

    void add(double price, double now); // in epoch milliseconds
    double today(double now) const;
    Value counters() const;
};

}
