#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include "texts/Translation.h"
#include <vector>

namespace dataModel::spec {

// Something to collect at the machines.
struct CollectibleSpec : BaseSpec, util::i18n::ITranslationBundleProvider {
    util::i18n::Translation name;
    std::string image;
    std::string preferredCurrency; // empty: it cannot be bought
    Dictionary<std::string, double> purchaseOptions; // prices by currency
    bool canBePurchased() const { return !preferredCurrency.empty(); }
    double price() const; // in that currency; 0: it has none
    std::string title() const; // in the player's language
    std::string picture() const; // an asset. A word in braces within its name stands for that of the collectible
    std::string bundleName() const override { return "Collectibles"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<CollectibleSpec>&);
};

// All that belongs together. Players hold one of these each time they have completed it.
struct CompleteCollectionSpec : BaseSpec, util::i18n::ITranslationBundleProvider {
    util::i18n::Translation name;
    std::vector<int32_t> collection; // collectibles
    int32_t initalRewardSpecId = 0, repeatRewardSpecId = 0, dailyRewardSpecId = 0;
    std::string mainImage, iconImage;
    bool highlimit = false, isBingo = false;
    int32_t sortOrder = 0, feedId = 0;
    std::string bundleName() const override { return "Collectibles"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    std::string title() const; // in the player's language
    static void describe(Describe<CompleteCollectionSpec>&);
};

}
