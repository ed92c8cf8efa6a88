#pragma once
#include "base/Numbers.h"
#include "records/BaseSpec.h"

namespace dataModel::spec {

// A blackjack table: its limits and rules. The server applies the rules; the client shows them and keeps bets within the limits.
struct TableSpec : BaseSpec {
    static constexpr int32_t tutorial = 9999;
    static constexpr const char *SPEED_SLOW = "SLOW", *SPEED_NORMAL = "NORMAL", *SPEED_FAST = "FAST";
    static constexpr const char *DBLRULE_ANY_TWO = "ANY_TWO_CARDS", *DBLRULE_AT_LEAST_9 = "AT_LEAST_9",
                                *DBLRULE_AT_LEAST_10 = "AT_LEAST_10";
    static constexpr const char *SURRENDER_NONE = "NONE", *SURRENDER_LATE = "LATE", *SURRENDER_EARLY = "EARLY";

    const std::string& theme() const { return _theme; } // without spaces, for asset names
    const std::string& themeName() const { return _themeName; } // the server's name
    void setTheme(const std::string&);
    uint32_t themeId = 0; // id of its Theme
    int32_t minLevel = 0; // required level; 0: always open
    std::string speed = SPEED_NORMAL;
    int32_t numSeats = 5; // without the dealer
    bool highLimit = false, tournament = false;
    std::string currency = "CHIPS";
    double minBet = 5, maxBet = 500; // both included

    int32_t numberOfDecks = 6;
    int32_t reshufflePercent = 66; // the shoe is shuffled after this part of it has been dealt
    bool isShuffledContinuously() const { return reshufflePercent == 0 || reshufflePercent == 100; }
    bool isDealtFromHand() const { return numberOfDecks < 3; } // cards are dealt face down, except the player's own
    int32_t fullShoe() const { return numberOfDecks * 52; }

    bool dealerDeltHoleCard = true; // the dealer gets a second card, face down, before players act
    bool dealerHitsSoft = true;
    int32_t dealerHitBelow = 17, maxHandValue = 21;
    bool doubleAfterSplit = true;
    std::string playerDoubleDown = DBLRULE_ANY_TWO;
    int32_t maxSplits = 3;
    bool allowSplitAces = true; // split aces can be split again
    bool allowHitSplitAces = true; // false: each split ace gets only one card
    double blackjackPayout = 1.5, splitBlackjackPayout = 1; // multiples of the bet
    std::string surrender = SURRENDER_NONE;

    static void describe(Describe<TableSpec>&);

private:
    std::string _theme, _themeName;
};

}
