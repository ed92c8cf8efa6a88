#pragma once
#include "base/Numbers.h"
#include <algorithm>
#include <cstdint>

// What the player may bet, and the amounts behind the buttons. A bet is everything that a player has bet in this betting round.
namespace util::PokerBets {

struct Round {
    double balance = 0, bet = 0; // the chips that the player has left, and has bet
    double toMatch = 0, step = 0; // the highest bet, and the least that a raise adds to it
    double bigBlind = unset, firstSmallBlind = 1; // the current one, and the one of the table's first level
    double pots = 0; // chips in all pots
    int boardCards = 0, playersInHand = 0, playersWithChips = 0, raises = 0;
    bool isLimit = false;

    double allIn() const { return balance + bet; }
    double owed() const { return toMatch - bet; }
    double blind() const { return bigBlind > 0 ? bigBlind : 4; }
};

inline double priceOfCall(const Round& r)
{
    return std::min(r.balance, r.owed());
}
inline double callOf(const Round& r)
{
    return std::min(r.toMatch, r.allIn());
}

bool mayRaise(const Round&);
// For tables with fixed limits
bool hasRoomForRaises(const Round&); // in this betting round
double fixedRaise(const Round&);

bool countsInBlinds(const Round&); // before the flop, until somebody raises

struct Range {
    double least, most;
    double share(double amount) const; // from 0 to 1; NaN if both ends are this amount
};
Range raises(const Round&); // least equals most if the player can only go all in
// How many chips to add, so that the player has `wanted` on the table, but not more than `most`.
inline double chipsToAdd(double wanted, double balance, double most)
{
    return std::max(0., std::min(most, wanted) - balance);
}
double preset(int32_t button, const Round&, double most); // one of PokerEnums::RAISE_

}
