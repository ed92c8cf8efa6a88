#include "machines/BlackjackSlots.h"
#include "reflect/Describe.h"

namespace dataModel::slots {

void match::BlackjackMatch::describe(Describe<BlackjackMatch>& c)
{
    c.base<BaseMatch>();
}

void BJSlotsOutcome::describe(Describe<BJSlotsOutcome>& c)
{
    using T = BJSlotsOutcome;
    c.base<SlotsOutcome>();
    c.fields<&T::handCards, &T::handValues, &T::handValue, &T::handOutcome>();
}

void BJSlotsWin::describe(Describe<BJSlotsWin>& c)
{
    c.base<BJSlotsOutcome>();
}

void BJSlotsLoss::describe(Describe<BJSlotsLoss>& c)
{
    c.base<BJSlotsOutcome>();
}

}

namespace dataModel::spec {

std::vector<ReelSet> BJSlotMachineSpec::makeReels(util::XORShift&) const
{
    std::vector<const Symbol*> cards;
    for (const auto& symbol : symbols) {
        if (symbol->name != FACE_DOWN)
            cards.push_back(symbol.get());
    }
    return {ReelSet(numReels(), Reel(cards))};
}

// The four payouts are the last ones of the list, which may start with others.
double BJSlotMachineSpec::getPayoutMultiplier(uint32_t payout, std::string_view spinType) const
{
    constexpr size_t numPayouts = 4;
    const PaytableEntry* entry = getPaytableEntryByMatch<slots::match::BlackjackMatch>(spinType);
    const size_t count = entry ? entry->pay.size() : 0;
    const size_t place = payout + (count > numPayouts ? count - numPayouts : 0);
    return place < count ? entry->pay[place] : 0;
}

void SlotsSpec::describe(Describe<SlotsSpec>& c)
{
    using T = SlotsSpec;
    c.base<BaseSpec>();
    c.fields<&T::playerDecks, &T::dealerDecks, &T::windowSize, &T::payLines, &T::dealerHitsOnSoft17, &T::playerHitsOnSoft17>();
}

void BJSlotMachineSpec::describe(Describe<BJSlotMachineSpec>& c)
{
    using T = BJSlotMachineSpec;
    c.base<SlotMachineSpec>();
    c.fields<&T::windowWidth, &T::numberOfDecks, &T::reshufflePercent, &T::dealerDeltHoleCard, &T::dealerHitsSoft,
        &T::playerHitsSoft, &T::dealerHitBelow, &T::maxHandValue, &T::dealerCardRevealTime, &T::timeBetweenDealerCards,
        &T::dealerCardDealTime, &T::dealerCardDisposeTime>();
}

}

namespace data::betable {

void BJSlotsBetResponse::describe(Describe<BJSlotsBetResponse>& c)
{
    using T = BJSlotsBetResponse;
    c.base<SlotsBetResponse>();
    c.fields<&T::dealerCards, &T::dealerHandValues, &T::dealerHandValue, &T::dealerOutcome, &T::shoeCardsStarting,
        &T::shoeCardsRemaining>();
}

}
