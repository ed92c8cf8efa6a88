#pragma once
#include "base/Numbers.h"
#include <algorithm>
#include <cstdint>

// What the player may bet, and what his buttons stand for. Bets are what somebody then has before him in this round of betting.
namespace util::PokerBets {

struct Round {
    double balance = 0, bet = 0; // the player's chips, behind and before him
    double toMatch = 0, step = 0; // the highest bet, and what a raise adds to it at least
    double bigBlind = unset, firstSmallBlind = 1; // now, and on the table's first level
    double pots = 0; // collected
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
double fixedRaise(const Round&); // at a table with fixed limits
bool countsInBlinds(const Round&); // nobody has raised yet, and no card is on the board

struct Range {
    double least, most;
    double share(double amount) const; // from 0 to 1; NaN when there is only one amount
};
Range raises(const Round&); // only one when the player has no more
// For somebody who wants to have so many chips on the table in all.
inline double chipsToAdd(double wanted, double balance, double most)
{
    return std::max(0., std::min(most, wanted) - balance);
}
double preset(int32_t button, const Round&, double most); // one of PokerEnums::RAISE_

}
