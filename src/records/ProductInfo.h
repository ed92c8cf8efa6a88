#pragma once
#include "base/Object.h"
#include <string>

namespace dataModel {

// A product of the store, as the shop shows it.
struct ProductInfo : Record {
    int32_t specId = 0; // id of its PackageSpec
    std::string itemType; // the currency that the product contains, or PackageSpec::SUBSCRIPTION
    std::string price; // formatted for the player's language
    double rawPrice = 0, rawPriceUSD = 0;
    std::string dealBanner;
    bool display = true; // false: shown only in sales
    bool bestOfferDeal = false, mostPopularDeal = false; // labels in the shop
    std::string staticBonus, bonusPercentage; // labels of fixed bonuses: "25%"
    void initialize(std::string itemType, std::string price, double rawPrice, double rawPriceUSD, std::string dealBanner,
        int32_t specId, bool display);
    static void describe(Describe<ProductInfo>&);
};

}
