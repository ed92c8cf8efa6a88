#pragma once
#include "../Kept.h"

namespace house {

class Guest;
class Shelf;

// Chips that a player can claim every few hours, and the last claim. Times in epoch milliseconds.
struct FreeChips {
    double last = kept("lastFreeChipsClaim", last), lastAmount = kept("lastFreeChipsClaimAmount", lastAmount);
};
double timeToFreeChips(const Guest&, const Shelf&, double now); // 0 or less: they can be claimed
void takeFreeChips(Guest&, const Shelf&, double now, bool asPending = false); // asPending: they go to the inbox

// For a player who can't pay another round: packages at a discount, and free chips once in four hours.
struct Help {
    double offered = 0; // when it was last offered; 0: not since the player could last pay a round, or sat down
    bool hasChips = kept("hasBustOutChips", hasChips);
    double lastChips = kept("lastBustOutChips", lastChips); // when they were last claimed

    bool isDueChips(double now) const;
    Value chips() const; // whether there are any, as the client reads it
};
void offerHelp(Guest&, double now);
bool takeHelp(Guest&, const Shelf&, double now); // the chips; false if none are offered

}
