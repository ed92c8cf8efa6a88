#include "blackjack/TableSettings.h"
#include "reflect/Describe.h"

namespace dataModel::settings {

void CardSettingsData::describe(Describe<CardSettingsData>& c)
{
    using T = CardSettingsData;
    c.fields<&T::cardWidth, &T::cardHeight, &T::miniCardWidth, &T::miniCardHeight, &T::cardPosX, &T::cardPosY,
        &T::nextCardOffsetX, &T::nextCardOffsetY, &T::inactiveCardsScale, &T::splitCardResize, &T::dealerCardPosX,
        &T::dealerCardPosY>();
    c.fields<&T::dealerCardOffsetX, &T::miniCardPos, &T::miniCardOffsetX, &T::handValueOffsetY, &T::handValueLabelOffsetY,
        &T::screenTop, &T::dealerScreenTop>();
}

void CardAnimationSettings::describe(Describe<CardAnimationSettings>& c)
{
    using T = CardAnimationSettings;
    c.fields<&T::dealAnimationId, &T::spinDealAnimationId, &T::discardAnimationId, &T::dealerCardFlipAnimationId,
        &T::playerCardFlipAnimationId, &T::cardFanAnimationId, &T::cardMessUpAnimationId, &T::dealerCheckCardAnimationId,
        &T::shoePosX, &T::shoePosY, &T::deckPosX, &T::deckPosY>();
    c.fields<&T::discardPosX, &T::discardPosY, &T::xpPosX, &T::xpPosY, &T::chipsPosX, &T::chipsPosY, &T::dealerDealCardDuration,
        &T::playerDealCardDuration, &T::beginFlipDurationPercent, &T::startRotation, &T::endRotation,
        &T::spinDealStartRotation>();
    c.fields<&T::beginFlipEase, &T::endFlipEase, &T::moveEase, &T::discardDuration, &T::discardSpeed,
        &T::discardBeginFlipDurationPercent, &T::discardStartRotation, &T::discardEndRotation, &T::discardBeginFlipEase,
        &T::discardEndFlipEase, &T::discardNoFlipEase, &T::discardMoveEase>();
    c.fields<&T::dealerCardFlipDuration, &T::dealerCardFlipStartRotation, &T::dealerCardFlipEndRotation,
        &T::dealerCardFlipOffsetX, &T::dealerCardFlipOffsetY, &T::dealerCardFlipBeginFlipEase, &T::dealerCardFlipEndFlipEase,
        &T::dealerCardFlipMoveEase, &T::playerCardFlipDuration, &T::playerCardFlipBeginFlipEase, &T::playerCardFlipEndFlipEase,
        &T::cardFanDuration>();
    c.fields<&T::cardMessUpDuration, &T::dealerCheckCardDuration>();
}

void ChipSettingsData::describe(Describe<ChipSettingsData>& c)
{
    using T = ChipSettingsData;
    c.fields<&T::x, &T::y, &T::chipWidth, &T::chipHeight, &T::miniChipWidth, &T::miniChipHeight, &T::miniChipScale,
        &T::chipStackOffsetY, &T::miniChipStackOffsetY, &T::chipStackDoubleDownOffsetX, &T::miniChipStackDoubleDownOffsetX,
        &T::insuranceChipStackX>();
    c.fields<&T::insuranceChipStackY, &T::dealerPosX, &T::dealerPosY>();
}

void FlyUpMessageSettingsData::describe(Describe<FlyUpMessageSettingsData>& c)
{
    using T = FlyUpMessageSettingsData;
    c.fields<&T::xpLabelPosX, &T::xpLabelPosY, &T::chipsLabelPosX, &T::chipsLabelPosY>();
}

void TableViewData::describe(Describe<TableViewData>& c)
{
    using T = TableViewData;
    c.fields<&T::seatPos, &T::changeSeatMaxWidth, &T::changeSeatMaxHeight, &T::changeSeatOffsetX, &T::changeSeatOffsetY>();
}

void DrinkSettingsData::describe(Describe<DrinkSettingsData>& c)
{
    using T = DrinkSettingsData;
    c.fields<&T::drink1X, &T::drink1Y, &T::drink2X, &T::drink2Y, &T::drinkWidth>();
}

}
