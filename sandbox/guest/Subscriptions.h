#pragma once
#include "../Kept.h"
#include <map>

namespace house {

class Guest;
class Shelf;

// A player's subscriptions to the players club, by package. Each pays a reward a day while it runs.
struct Subscriptions {
    std::map<int, double> begun = kept("subscriptions", begun); // epoch milliseconds
    std::map<int, double> paidUntil = kept("subscriptionDays", paidUntil); // the last day that was paid, in days since 1970
};

void subscribe(Guest&, const Shelf&, int package, double now);
void paySubscriptions(Guest&, const Shelf&, double now);

}
