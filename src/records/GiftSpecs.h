#pragma once
#include "records/SharedSpecs.h"

// Gifts between players, and their texts.
namespace dataModel::spec {

// The texts of a kind of gift. Placeholders: the friend's first name and the gift.
struct SocialGiftSpec : BaseSpec {
    util::i18n::Translation sendDescriptionKey; // shown when a friend asks for it
    util::i18n::Translation receiveDescriptionKey; // shown when it has arrived
    static Ref<const SocialGiftSpec> find(model::IGameSpecs&, uint32_t id); // searches both kinds below
    static void describe(Describe<SocialGiftSpec>&);
};

// A gift that friends can ask for.
struct BegSpec : SocialGiftSpec {
    static void describe(Describe<BegSpec>&);
};

// A gift that the server offers the player to give.
struct GiftingOfferSpec : SocialGiftSpec {
    int32_t numRecipients = 0, priority = 0;
    bool paidOffer = false; // the player pays for each recipient
    bool coolDown = false;
    double purchaseDiscount = 1; // 0.8 is 20 percent off
    static void describe(Describe<GiftingOfferSpec>&);
};

struct GiftListSpec : BaseSpec {
    std::vector<int32_t> productIds;
    static void describe(Describe<GiftListSpec>&);
};

// A currency package that is bought with another currency, as a gift.
struct CurrencyExchangePackageSpec : CurrencyPurchasableSpec, util::i18n::ITranslationBundleProvider {
    std::string resultingCurrency = "CHIPS";
    double resultingAmount = 0;
    std::string bundleName() const override { return "CurrencyPackage"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<CurrencyExchangePackageSpec>&);
};

}
