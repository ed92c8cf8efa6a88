#include "records/PlayerHistory.h"
#include "reflect/Describe.h"

namespace dataModel {

void PlayerCurrency::describe(Describe<PlayerCurrency>& c)
{
    using T = PlayerCurrency;
    c.fields<&T::amount, &T::totalPurchasedToday, &T::freeClaimedToday, &T::largestPurchasePrice, &T::lastFreeClaimAmount,
        &T::lastFreeClaim>();
}

void Order::describe(Describe<Order>& c)
{
    using T = Order;
    c.fields<&T::currency, &T::orderId, &T::price, &T::productId, &T::quantity, &T::timestamp>();
}

void PlayerDay::describe(Describe<PlayerDay>& c)
{
    c.fields<&PlayerDay::chipsPurchased, &PlayerDay::orders, &PlayerDay::victoryTokensEarned>();
}

void PlayerHistory::describe(Describe<PlayerHistory>& c)
{
    c.field<&PlayerHistory::days>();
}

void ItemAmount::describe(Describe<ItemAmount>& c)
{
    c.fields<&ItemAmount::item, &ItemAmount::amount>();
}

void PlayerResponse::describe(Describe<PlayerResponse>& c)
{
    using T = PlayerResponse;
    c.base<Response>();
    c.fields<&T::experimentTags, &T::blockedExperimentTags, &T::emailOptedIn, &T::showXPromo, &T::isIpadPlayer,
        &T::legalSlotsBets, &T::defaultSlotsBet>();
}

}
