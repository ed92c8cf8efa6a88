#pragma once

// Subscriptions to the players club. Each pays a reward a day while it runs.
namespace house {

class Guest;
class Shelf;

void subscribe(Guest&, const Shelf&, int package, double now);
void paySubscriptions(Guest&, const Shelf&, double now);

}
