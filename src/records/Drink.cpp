#include "records/Drink.h"
#include "reflect/Describe.h"

namespace dataModel {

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

void DrinksData::describe(Describe<DrinksData>& c)
{
    using T = DrinksData;
    c.fields<&T::specReference, &T::instanceId, &T::remaining, &T::grants, &T::totalWinnings, &T::king>();
}

}
