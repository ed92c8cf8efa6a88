#pragma once
#include "Rules.h"

namespace house {
class Shelf;
}

namespace house::blackjack {

// One round of somebody alone with the dealer; what it brings him beyond his bet. He has so many chips beside it.
double playAlone(Temper, const TableRules&, Shoe&, Random&, double bet, double chips);

// What comes back for 100 of first bets, over so many rounds.
double returns(Temper, const TableRules&, int64_t rounds, uint64_t seed);
std::string returnsShown(const Shelf&, int64_t rounds, uint64_t seed); // of all rooms, a line for each

}
