#pragma once
#include "machines/ThemeStates.h"
#include "records/BaseSpec.h"
#include "records/Drink.h"
#include "records/GiftOffer.h"
#include "records/Response.h"

namespace dataModel {

namespace spec {

// A hand that pays.
struct VideoPokerPaytableEntry : Record {
    int32_t id = 0;
    Value hand; // for the server
    std::vector<int32_t> pay; // on one line, on two ...
    std::string desc; // a text, or where one is: "{VideoPoker.hand_flush}"
    static void describe(Describe<VideoPokerPaytableEntry>&);
};

// A video poker machine.
struct VideoPokerSpec : BaseSpec {
    std::string theme, themeName, themeType;
    int32_t minLevel = 5, jokerCount = 0;
    bool deucesWild = false;
    std::vector<Ref<const VideoPokerPaytableEntry>> paytable; // the best hand first
    int32_t bigWinThreshold = 20; // bets
    std::string payoutFrameLayout;
    int32_t bigWinFeedId = 0;
    std::string currency = "CHIPS";
    double progressiveContributionRatio = 0.01, progressiveInitialAmount = 20000; // 0 or no number: it has no jackpot
    Dictionary<int32_t, std::vector<int32_t>> validLineBetsByLevel; // from that level on
    const std::string& getThemeName() const { return themeName.empty() ? theme : themeName; }
    bool hasJackpot() const { return isSet(progressiveContributionRatio) && progressiveContributionRatio != 0; }
    static void describe(Describe<VideoPokerSpec>&);
};

}

using CardCodes = std::vector<std::string>; // "Th": rank and suit; "Z" with any suit is a joker

// Five cards to choose from.
struct DealResponse : Response {
    CardCodes hand;
    double balance = unset; // after the bet
    bool tutorial = false;
    Ref<const model::VideoPokerThemeStateModel> themeState;
    Dictionary<std::string, Ref<const DrinksData>> drinkData;
    static void describe(Describe<DealResponse>&);
};

// And what has become of them.
struct DrawResponse : Response {
    CardCodes hand, matchedHand, dealtHand;
    int32_t winningPayline = 0; // a row of the paytable, from 1; 0: none
    double prizeAmount = 0, newBalance = unset, progressiveJackpotAmount = 0;
    uint32_t xp = 0, endingXp = 0;
    Ref<const social::GiftOffer> giftOpportunity;
    std::string ogRewardSignedData;
    bool bigWin = false;
    Ref<const model::VideoPokerThemeStateModel> themeState;
    int32_t anticipateAt = 0; // from this card on, counted from 1, they turn slowly; 0: none
    Dictionary<std::string, Ref<const DrinksData>> drinkData;
    Date ended;
    uint32_t specId = 0;
    double wager = unset, originalBalance = unset;
    std::string currency;
    Value description;
    static void describe(Describe<DrawResponse>&);
};

}
