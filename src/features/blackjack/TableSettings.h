#pragma once
#include "base/Object.h"
#include "base/Value.h"
#include "records/IDataModel.h"
#include <string>
#include <vector>

// Positions and animations at a table, from its layout. Lengths are points within a seat. The "...Top" values and the positions
// of shoe, deck, discard pile, dealer, XP and chips are points on the screen. Times are seconds, angles degrees.
namespace dataModel::settings {

struct CardSettingsData : Record, IDataModel {
    int32_t cardWidth = 0, cardHeight = 0, miniCardWidth = 0, miniCardHeight = 0;
    int32_t cardPosX = 0, cardPosY = 0, nextCardOffsetX = 0, nextCardOffsetY = 0;
    double inactiveCardsScale = 1, splitCardResize = 1;
    int32_t dealerCardPosX = 0, dealerCardPosY = 0, dealerCardOffsetX = 0;
    std::vector<Value> miniCardPos; // {"x", "y"} of each small hand
    int32_t miniCardOffsetX = 0;
    int32_t handValueOffsetY = 0, handValueLabelOffsetY = 0;
    int32_t screenTop = 0, dealerScreenTop = 0; // upper limits for the totals
    static void describe(Describe<CardSettingsData>&);
};

struct CardAnimationSettings : Record, IDataModel {
    std::string dealAnimationId, spinDealAnimationId, discardAnimationId, dealerCardFlipAnimationId, playerCardFlipAnimationId,
        cardFanAnimationId, cardMessUpAnimationId, dealerCheckCardAnimationId; // class names, "animations.BasicCardDealAnimation"
    int32_t shoePosX = 0, shoePosY = 0, deckPosX = 0, deckPosY = 0, discardPosX = 0, discardPosY = 0;
    int32_t xpPosX = 0, xpPosY = 0, chipsPosX = 0, chipsPosY = 0; // where winnings fly to

    double dealerDealCardDuration = 0, playerDealCardDuration = 0, beginFlipDurationPercent = 0.5;
    double startRotation = 0, endRotation = 0, spinDealStartRotation = 0;
    std::string beginFlipEase = quiet, endFlipEase = quiet, moveEase = quiet;

    double discardDuration = 0, discardSpeed = 0; // time for one card, delay between two cards
    double discardBeginFlipDurationPercent = 0.5, discardStartRotation = 0, discardEndRotation = 0;
    std::string discardBeginFlipEase = quiet, discardEndFlipEase = quiet, discardNoFlipEase = quiet, discardMoveEase = quiet;

    double dealerCardFlipDuration = 0, dealerCardFlipStartRotation = 0, dealerCardFlipEndRotation = 0;
    int32_t dealerCardFlipOffsetX = 0, dealerCardFlipOffsetY = 0;
    std::string dealerCardFlipBeginFlipEase = quiet, dealerCardFlipEndFlipEase = quiet, dealerCardFlipMoveEase = quiet;
    double playerCardFlipDuration = 0;
    std::string playerCardFlipBeginFlipEase = quiet, playerCardFlipEndFlipEase = quiet;

    double cardFanDuration = 0, cardMessUpDuration = 0, dealerCheckCardDuration = 0;
    static void describe(Describe<CardAnimationSettings>&);

private:
    static constexpr const char* quiet = "Quad.easeOut";
};

struct ChipSettingsData : Record, IDataModel {
    int32_t x = 0, y = 0, chipWidth = 0, chipHeight = 0, miniChipWidth = 0, miniChipHeight = 0;
    double miniChipScale = 1;
    int32_t chipStackOffsetY = 0, miniChipStackOffsetY = 0; // from one chip to the next
    int32_t chipStackDoubleDownOffsetX = 0, miniChipStackDoubleDownOffsetX = 0;
    int32_t insuranceChipStackX = 0, insuranceChipStackY = 0, dealerPosX = 0, dealerPosY = 0;
    static void describe(Describe<ChipSettingsData>&);
};

// No code reads these two, but layouts may contain them.
struct FlyUpMessageSettingsData : Record, IDataModel {
    int32_t xpLabelPosX = 0, xpLabelPosY = 0, chipsLabelPosX = 0, chipsLabelPosY = 0;
    static void describe(Describe<FlyUpMessageSettingsData>&);
};
struct TableViewData : Record, IDataModel {
    std::vector<Value> seatPos;
    int32_t changeSeatMaxWidth = 0, changeSeatMaxHeight = 0, changeSeatOffsetX = 0, changeSeatOffsetY = 0;
    static void describe(Describe<TableViewData>&);
};

struct DrinkSettingsData : Record, IDataModel {
    int32_t drink1X = 0, drink1Y = 0, drink2X = 0, drink2Y = 0, drinkWidth = 0;
    static void describe(Describe<DrinkSettingsData>&);
};

}
