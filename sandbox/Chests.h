#pragma once

// Mystery chests: each opens with keys of four others.
namespace house {

class Guest;
class Shelf;

void fillChests(Guest&, const Shelf&, double now); // neighbours find some, give them away, and leave their keys

}
