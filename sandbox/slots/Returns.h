#pragma once
#include "SlotBook.h"

namespace house {

class Shelf;

// What a machine gives back, in parts of all bets; found by playing it.
struct Returns {
    double lines = 0, scatters = 0, freeSpins = 0, bonus = 0, more = 0; // more: gifts of money, the jackpot, neighbours' spins
    double wins = 0, series = 0, bonusGames = 0; // spins that bring some, series of free spins or the bonus game
    double spread = 0; // of what a spin brings, in bets
    double total() const { return lines + scatters + freeSpins + bonus + more; }
};
Returns returnsOf(const SlotBook&, int64_t spins, Random&);

// For how many spins 200 bets last, for one player in two and for three in four at least.
struct Endurance {
    double half, most;
};
Endurance enduranceOf(const SlotBook&, int64_t spins, Random&); // the more are tried, the surer

std::string returnsShown(const Shelf&, int64_t spins, uint64_t seed); // of all machines, a line for each

}
