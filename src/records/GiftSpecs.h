#pragma once
#include "records/SharedSpecs.h"

// What players can give each other, and what is said of it.
namespace dataModel::spec {

// The texts of a kind of gift. Both are told a first name and the gift.
struct SocialGiftSpec : BaseSpec {
    util::i18n::Translation sendDescriptionKey; // of a friend's plea for it
    util::i18n::Translation receiveDescriptionKey; // once it has come
    static Ref<const SocialGiftSpec> find(model::IGameSpecs&, uint32_t id); // of either kind
    static void describe(Describe<SocialGiftSpec>&);
};

// That friends ask for.
struct BegSpec : SocialGiftSpec {
    static void describe(Describe<BegSpec>&);
};

// That the server lets the player pass on.
struct GiftingOfferSpec : SocialGiftSpec {
    int32_t numRecipients = 0, priority = 0;
    bool paidOffer = false; // he pays for each friend
    bool coolDown = false;
    double purchaseDiscount = 1; // 0.8 is 20 percent off
    static void describe(Describe<GiftingOfferSpec>&);
};

struct GiftListSpec : BaseSpec {
    std::vector<int32_t> productIds;
    static void describe(Describe<GiftListSpec>&);
};

// One currency for another, as a gift for somebody else.
struct CurrencyExchangePackageSpec : CurrencyPurchasableSpec, util::i18n::ITranslationBundleProvider {
    std::string resultingCurrency = "CHIPS";
    double resultingAmount = 0;
    std::string bundleName() const override { return "CurrencyPackage"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<CurrencyExchangePackageSpec>&);
};

}
