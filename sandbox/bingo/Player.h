#pragma once
#include "Rules.h"
#include "base/Value.h"
#include <map>
#include <string>

namespace house {
class Guest;
class Shelf;
}

namespace house::bingo {

struct Card {
    Numbers numbers{};
    Squares marks; // that show: tapped, or given by a powerup
    Squares gifts; // the latter count without their ball
    std::map<size_t, std::string> specials; // by square
    bool isBought = true; // false: it is on offer
    double paid = 0; // beans
    bool hasBingo = false, isOut = false;
    bool isWatched = false; // the house claims for it
    bool isClaimDue = false;

    bool isLive() const { return isBought && !hasBingo && !isOut; }
    Squares called(const std::vector<int>& balls) const;
    bool isFull(const std::vector<int>& balls) const { return hasLine(called(balls) | gifts); }
};

// Who plays in a hall: a neighbour, or a guest.
struct Player {
    Value who; // as the client takes a player
    int seat = 0;
    Guest* guest = nullptr;
    int visit = 0; // of a guest who is there; 0: his cards play on without him
    double lastSeen = 0; // epoch milliseconds
    std::vector<Card> cards;

    // A guest's round.
    int notches = 0;
    int powerup = 0; // on his meter
    bool isFromStock = false;
    bool hasErred = false; // with a claim; the next one costs the card
    std::map<std::string, double> results;
    std::map<int, int> collectibles;

    bool isLive() const;
    int numCards() const; // that he has bought
    void earn(const char* kind, double amount); // as the round's results name it; booked at once
    Value resultsInOrder() const;
};

constexpr int fullMeter = 150, notchesForTap = fullMeter / tapsForPowerup;

constexpr struct Powerup {
    int id;
    const char* kind;
    bool isFree; // it comes when there is nothing else
} powerups[] = {{9001, "FreeDaub", true}, {9002, "FreeDoubleDaub", false}, {9003, "DaubDynamite", false},
    {9004, "FreeChipSquare", true}, {9005, "FreeXPSquare", true}, {9006, "InstantBingo", false}, {9007, "HoneyPotSquare", false},
    {9008, "CollectionSquare", false}};
const char* kindOf(int powerup); // none for a stranger

void chooseNext(Player&, Random&); // of his stock, or one for nothing
struct Explosion {
    size_t card, centre;
};
// What the powerup on his meter does to his cards.
std::optional<Explosion> usePowerup(Player&, const std::vector<int>& balls, bool hasMissingPiece, Random&);

}
