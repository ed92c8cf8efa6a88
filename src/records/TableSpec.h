#pragma once
#include "base/Numbers.h"
#include "records/BaseSpec.h"

namespace dataModel::spec {

// A blackjack table: who may sit there, for how much, and by which rules the house plays. The client deals and decides nothing by
// them; it shows them and keeps bets within their bounds.
struct TableSpec : BaseSpec {
    static constexpr int32_t tutorial = 9999;
    static constexpr const char *SPEED_SLOW = "SLOW", *SPEED_NORMAL = "NORMAL", *SPEED_FAST = "FAST";
    static constexpr const char *DBLRULE_ANY_TWO = "ANY_TWO_CARDS", *DBLRULE_AT_LEAST_9 = "AT_LEAST_9",
                                *DBLRULE_AT_LEAST_10 = "AT_LEAST_10";
    static constexpr const char *SURRENDER_NONE = "NONE", *SURRENDER_LATE = "LATE", *SURRENDER_EARLY = "EARLY";

    const std::string& theme() const { return _theme; } // without blanks
    const std::string& themeName() const { return _themeName; } // as the server calls it
    void setTheme(const std::string&);
    uint32_t themeId = 0; // of its Theme
    int32_t minLevel = 0; // that opens it in the lobby; 0: always open
    std::string speed = SPEED_NORMAL;
    int32_t numSeats = 5; // of players
    bool highLimit = false, tournament = false;
    std::string currency = "CHIPS";
    double minBet = 5, maxBet = 500; // both may be bet

    int32_t numberOfDecks = 6;
    int32_t reshufflePercent = 66; // of the shoe that is dealt before it is shuffled
    bool isShuffledContinuously() const { return reshufflePercent == 0 || reshufflePercent == 100; }
    bool isDealtFromHand() const { return numberOfDecks < 3; } // face down, but for the player's own cards
    int32_t fullShoe() const { return numberOfDecks * 52; }

    bool dealerDeltHoleCard = true; // with the deal
    bool dealerHitsSoft = true;
    int32_t dealerHitBelow = 17, maxHandValue = 21;
    bool doubleAfterSplit = true;
    std::string playerDoubleDown = DBLRULE_ANY_TWO;
    int32_t maxSplits = 3;
    bool allowSplitAces = true; // again
    bool allowHitSplitAces = true; // else each gets one card
    double blackjackPayout = 1.5, splitBlackjackPayout = 1; // for each chip of the bet
    std::string surrender = SURRENDER_NONE;

    static void describe(Describe<TableSpec>&);

private:
    std::string _theme, _themeName;
};

}
