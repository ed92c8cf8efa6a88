#pragma once
#include "machines/ThemeStates.h"
#include "records/BaseSpec.h"
#include "records/Drink.h"
#include "records/GiftOffer.h"
#include "records/Response.h"

namespace dataModel {

namespace spec {

// A row of the paytable.
struct VideoPokerPaytableEntry : Record {
    int32_t id = 0;
    Value hand; // only used by the server
    std::vector<int32_t> pay; // by the number of lines
    std::string desc; // plain, or a translation: "{VideoPoker.hand_flush}"
    static void describe(Describe<VideoPokerPaytableEntry>&);
};

// A video poker machine.
struct VideoPokerSpec : BaseSpec {
    std::string theme, themeName, themeType;
    int32_t minLevel = 5, jokerCount = 0;
    bool deucesWild = false;
    std::vector<Ref<const VideoPokerPaytableEntry>> paytable; // best hand first
    int32_t bigWinThreshold = 20; // number of bets
    std::string payoutFrameLayout;
    int32_t bigWinFeedId = 0;
    std::string currency = "CHIPS";
    double progressiveContributionRatio = 0.01, progressiveInitialAmount = 20000; // a ratio of 0 or unset: no jackpot
    Dictionary<int32_t, std::vector<int32_t>> validLineBetsByLevel; // by the level from which they are allowed
    const std::string& getThemeName() const { return themeName.empty() ? theme : themeName; }
    bool hasJackpot() const { return isSet(progressiveContributionRatio) && progressiveContributionRatio != 0; }
    static void describe(Describe<VideoPokerSpec>&);
};

}

using CardCodes = std::vector<std::string>; // "Th": rank and suit; "Z" with any suit is a joker

// The answer to a bet: five cards.
struct DealResponse : Response {
    CardCodes hand;
    double balance = unset; // after the bet
    bool tutorial = false;
    Ref<const model::VideoPokerThemeStateModel> themeState;
    Dictionary<std::string, Ref<const DrinksData>> drinkData;
    static void describe(Describe<DealResponse>&);
};

// The answer after the player has chosen the cards to hold.
struct DrawResponse : Response {
    CardCodes hand, matchedHand, dealtHand;
    int32_t winningPayline = 0; // a row of the paytable, from 1; 0: none
    double prizeAmount = 0, newBalance = unset, progressiveJackpotAmount = 0;
    uint32_t xp = 0, endingXp = 0;
    Ref<const social::GiftOffer> giftOpportunity;
    std::string ogRewardSignedData;
    bool bigWin = false;
    Ref<const model::VideoPokerThemeStateModel> themeState;
    int32_t anticipateAt = 0; // number of the first card that turns slowly, from 1; 0: none
    Dictionary<std::string, Ref<const DrinksData>> drinkData;
    Date ended;
    uint32_t specId = 0;
    double wager = unset, originalBalance = unset;
    std::string currency;
    Value description;
    static void describe(Describe<DrawResponse>&);
};

}
