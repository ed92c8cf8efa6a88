#pragma once
#include "../Kept.h"
#include <map>
#include <string>

namespace house {

// What a player has done since the first login, by name: "spins", "winnings", "finds" and others. Times in epoch milliseconds.
class Counters {
public:
    double& operator[](std::string_view what) { return _all[std::string(what)]; }
    double of(std::string_view what) const; // 0 if it hasn't happened yet

    void countSpin(double payout, bool isPaid, double now);
    void countRound(bool isWon); // of any other game

    double gain(double now, bool atTables) const; // winnings at slot machines or blackjack tables in the current hour
    void beginHour(double now); // called before these are counted

private:
    std::map<std::string, double, std::less<>> _all = kept("counters", _all);
    struct {
        // The hour, counted since 1970, and the total winnings when it began.
        double begun = kept("hour", begun), winnings = kept("wonBeforeIt", winnings),
               handsGain = kept("wonAtTablesBeforeIt", handsGain);
    } _hour;
};

}
