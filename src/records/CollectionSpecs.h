#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include "records/Inventory.h"
#include "texts/Translation.h"
#include <vector>

namespace dataModel::spec {

// A piece of a collection, found at slot machines.
struct CollectibleSpec : BaseSpec, util::i18n::ITranslationBundleProvider {
    util::i18n::Translation name;
    std::string image;
    std::vector<std::string> tags;
    std::string preferredCurrency; // empty: it cannot be bought
    Dictionary<std::string, double> purchaseOptions; // prices by currency
    bool canBePurchased() const { return !preferredCurrency.empty(); }
    double price() const; // in the preferred currency; 0: not for sale
    std::string title() const; // in the player's language
    std::string imageUrl() const; // asset path; a word in braces in the spec's path is replaced by the collectible's name
    std::string bundleName() const override { return "Collectibles"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<CollectibleSpec>&);
};

// A collection. Each time a player completes it, one of this spec is added to their inventory.
struct CompleteCollectionSpec : BaseSpec, util::i18n::ITranslationBundleProvider {
    util::i18n::Translation name;
    std::vector<int32_t> collection; // ids of its collectibles
    int32_t initalRewardSpecId = 0, repeatRewardSpecId = 0, dailyRewardSpecId = 0, collectibleRewardedSpecId = 0;
    std::string mainImage, iconImage;
    bool highlimit = false, isBingo = false;
    int32_t sortOrder = 0, feedId = 0;
    std::string bundleName() const override { return "Collectibles"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    std::string title() const; // in the player's language
    std::string logo() const; // asset path; "HarbourCollection" has that of Harbour, other names have none
    static void describe(Describe<CompleteCollectionSpec>&);
};

}

namespace dataModel {

// A collectible in the player's inventory.
struct Collectible : InventoryInstance {
    Ref<spec::SpecReference> specReference;
    int32_t hits = 0; // counted by the server
    Ref<Collectible> clone() const; // with its own reference
    static void describe(Describe<Collectible>&);
};

}
