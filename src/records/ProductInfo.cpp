#include "records/ProductInfo.h"
#include "reflect/Describe.h"

namespace dataModel {

void ProductInfo::initialize(std::string newItemType, std::string newPrice, double newRawPrice, double newRawPriceUSD,
    std::string newDealBanner, int32_t newSpecId, bool isDisplayed)
{
    itemType = std::move(newItemType);
    price = std::move(newPrice);
    rawPrice = newRawPrice;
    rawPriceUSD = newRawPriceUSD;
    dealBanner = std::move(newDealBanner);
    specId = newSpecId;
    display = isDisplayed;
}

void ProductInfo::describe(Describe<ProductInfo>& c)
{
    using T = ProductInfo;
    c.fields<&T::specId, &T::itemType, &T::price, &T::rawPrice, &T::rawPriceUSD, &T::dealBanner, &T::display, &T::bestOfferDeal,
        &T::mostPopularDeal, &T::staticBonus, &T::bonusPercentage>();
}

}
