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
    Squares marks; // tapped by the player, or given by a powerup
    Squares gifts; // given by a powerup: they count although their number wasn't called
    std::map<size_t, std::string> specials; // prizes on squares, by square
    bool isBought = true; // false: it is offered for sale during the round
    double paid = 0; // beans
    bool hasBingo = false, isOut = false;
    bool isWatched = false; // the player has claimed too early: the server claims the next bingo for them
    bool isClaimDue = false;

    bool isLive() const { return isBought && !hasBingo && !isOut; }
    Squares called(const std::vector<int>& balls) const;
    bool isFull(const std::vector<int>& balls) const { return hasLine(called(balls) | gifts); }
};

// A player in a hall: a neighbour, or a guest.
struct Player {
    Value who; // as the client reads a player's identity
    int seat = 0;
    Guest* guest = nullptr;
    int visit = 0; // the guest's current visit; 0: it has ended, and the cards play on
    double lastSeen = 0; // epoch milliseconds
    std::vector<Card> cards;

    // Only for guests, in the current round.
    int notches = 0;
    int powerup = 0; // the one that comes when the meter is full
    bool isFromStock = false;
    bool hasErred = false; // has claimed too early once; another wrong claim disqualifies the card
    std::map<std::string, double> results;
    std::map<int, int> collectibles;

    bool isLive() const;
    int numCards() const; // bought, without the offered one
    void earn(const char* kind, double amount); // adds to the round's results and pays it at once
    Value resultsInOrder() const;
};

constexpr struct Powerup {
    int id;
    const char* kind;
    bool isFree; // given when the player owns no powerup
} powerups[] = {{9001, "FreeDaub", true}, {9002, "FreeDoubleDaub", false}, {9003, "DaubDynamite", false},
    {9004, "FreeChipSquare", true}, {9005, "FreeXPSquare", true}, {9006, "InstantBingo", false}, {9007, "HoneyPotSquare", false},
    {9008, "CollectionSquare", false}};
const char* kindOf(int powerup); // null for an unknown id

void chooseNext(Player&, Random&); // chooses the next powerup: one that the player owns, else a free one
struct Explosion {
    size_t card, centre;
};
// Applies the player's powerup to their cards. Only the dynamite returns an explosion.
std::optional<Explosion> usePowerup(Player&, const std::vector<int>& balls, bool hasMissingPiece, Random&);

}
