#pragma once
#include "SlotBook.h"

namespace house {

class Shelf;

// What a machine gives back, in parts of all bets; found by playing it.
struct Returns {
    double lines = 0, scatters = 0, freeSpins = 0, bonus = 0, more = 0; // more: gifts of money, the jackpot, neighbours' spins
    double wins = 0, series = 0, bonusGames = 0; // spins that bring some, series of free spins or the bonus game
    double total() const { return lines + scatters + freeSpins + bonus + more; }
};
Returns returnsOf(const SlotBook&, int64_t spins, Random&);

std::string returnsShown(const Shelf&, int64_t spins, uint64_t seed); // of all machines, a line for each

}
