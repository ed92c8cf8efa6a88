#include "records/Drink.h"
#include "reflect/Describe.h"

namespace dataModel {

bool Drink::isMatchingRef(const StatefulInventoryReference& reference) const
{
    return id == reference.instanceId && specReference && specReference->specClass == reference.specClass
        && specReference->specId == reference.specId;
}

Ref<Drink> Drink::clone() const
{
    auto copy = make<Drink>();
    copy->id = id;
    copy->specReference = specReference;
    copy->remainingActionCount = remainingActionCount;
    copy->giftedFrom = giftedFrom;
    copy->playerGiftedFrom = playerGiftedFrom;
    copy->totalWinnings = totalWinnings;
    return copy;
}

void Drink::describe(Describe<Drink>& c)
{
    using T = Drink;
    c.base<InventoryInstance>();
    c.fields<&T::specReference, &T::remainingActionCount, &T::giftedFrom, &T::playerGiftedFrom, &T::totalWinnings>();
}

void DrinkKing::describe(Describe<DrinkKing>& c)
{
    c.base<PlayerIdentity>();
    c.field<&DrinkKing::winnings>();
}

double chipsFrom(const Dictionary<std::string, Ref<const DrinksData>>& drinks)
{
    double chips = 0;
    for (const auto& [instance, drink] : drinks) {
        if (const double* grant = drink->grants.find("CHIPS"))
            chips += *grant;
    }
    return chips;
}

void DrinksData::describe(Describe<DrinksData>& c)
{
    using T = DrinksData;
    c.fields<&T::specReference, &T::instanceId, &T::remaining, &T::grants, &T::totalWinnings, &T::king, &T::spec>();
}

}
