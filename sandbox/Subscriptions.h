#pragma once

// The players club by subscription: it pays on each day while it runs.
namespace house {

class Guest;
class Shelf;

void subscribe(Guest&, const Shelf&, int package, double now);
void paySubscriptions(Guest&, const Shelf&, double now);

}
