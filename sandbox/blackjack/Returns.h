#pragma once
#include "Rules.h"

namespace house {
class Shelf;
}

namespace house::blackjack {

// Plays one round with a single player. Returns the gain or loss; `chips` are what the player has beside the bet.
double playAlone(Temper, const TableRules&, Shoe&, Random&, double bet, double chips);

// The payout in percent of the first bets, over so many rounds.
double returns(Temper, const TableRules&, int64_t rounds, uint64_t seed);
std::string returnsShown(const Shelf&, int64_t rounds, uint64_t seed); // a line for each room

}
