#pragma once
#include "SlotBook.h"

namespace house {

class Shelf;

// What a machine pays back on average, as shares of all bets. Measured by playing it.
struct Returns {
    double lines = 0, scatters = 0, freeSpins = 0, bonus = 0, more = 0; // more: gifts, the jackpot, and spins given by neighbours
    // The share of spins with a win, with a series of free spins, and with a bonus game.
    double wins = 0, series = 0, bonusGames = 0;
    double spread = 0; // standard deviation of a spin's win, in bets
    double total() const { return lines + scatters + freeSpins + bonus + more; }
};
Returns returnsOf(const SlotBook&, int64_t spins, Random&);

// How many spins 200 bets last: for half of the players, and for three of four.
struct Endurance {
    double half, most;
};
Endurance enduranceOf(const SlotBook&, int64_t spins, Random&); // more spins give a more exact result

std::string returnsShown(const Shelf&, int64_t spins, uint64_t seed); // a line for each machine

}
