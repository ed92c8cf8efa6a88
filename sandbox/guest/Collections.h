#pragma once

namespace house {

class Guest;
class Shelf;

// Gives the player a piece of a set, which may complete it: then they get the set's reward.
void collect(Guest&, const Shelf&, int piece, int set, double now);

}
