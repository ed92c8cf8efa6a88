#pragma once
#include "base/Date.h"
#include "base/Numbers.h"
#include "base/Object.h"

namespace data::betable {

// What a spin of a slot machine brings.
struct SlotsBetResponse : Record {
    static constexpr const char *SPINTYPE_BET = "BET", *SPINTYPE_FREE = "FREE", *SPINTYPE_SOCIAL = "SOCIAL";

    std::vector<std::vector<std::string>> window; // the symbols that stop in view: rows from the top, a symbol for each reel
    std::vector<int32_t> stops;
    double payout = 0;
    int32_t xp = 0, specId = 0;
    std::string reelSetName, spinType;
    int32_t spinNumber = 0;
    double gameId = unset;
    Date date;
    double startingChips = unset, wager = unset, lineBet = unset;
    double endingChips = unset, finalChips = unset, endingXp = unset; // after the spin, its win included
    int32_t freeSpinsRemaining = 0, freeSpinsAwarded = 0, collectedSocialSpins = 0, socialSpinsRemaining = 0;
    double multiplier = unset, totalFreeSpinWinnings = 0, freeSpinWager = 0;
    bool mysteryBonus = false;
    std::string ogRewardSignedData;
    static void describe(Describe<SlotsBetResponse>&);
};

}
