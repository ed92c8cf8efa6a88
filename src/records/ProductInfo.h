#pragma once
#include "base/Object.h"
#include <string>

namespace dataModel {

// What can be bought for money, as a shop shows it.
struct ProductInfo : Record {
    int32_t specId = 0; // of its PackageSpec
    std::string itemType; // the currency that it gives, or a subscription
    std::string price; // in the player's language
    double rawPrice = 0, rawPriceUSD = 0;
    std::string dealBanner;
    bool display = true; // false: only sales offer it
    bool bestOfferDeal = false, mostPopularDeal = false; // marks of the shop
};

}
