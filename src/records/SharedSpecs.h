#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include "records/GrantableGeneric.h"
#include "texts/Translation.h"
#include <vector>

namespace model {
class IGameSpecs;
}

// Specs that several features use.
namespace dataModel::spec {

// A reward of a collection, an inbox item or a subscription.
struct RewardSetSpec : BaseSpec, util::i18n::ITranslationBundleProvider {
    std::vector<Ref<const GrantableGeneric>> rewards;
    util::i18n::Translation canWinComment;
    static std::vector<Ref<const RewardSetSpec>> getRewardSetSpecs(model::IGameSpecs&);
    static Ref<const RewardSetSpec> getRewardSetSpec(model::IGameSpecs&, int32_t id);
    std::string bundleName() const override { return "Reward"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<RewardSetSpec>&);
};

struct BaseTheme : BaseSpec {
    std::string codeName; // without spaces it is used in asset names
    util::i18n::Translation description;
    bool isLockable = false;
    static void describe(Describe<BaseTheme>&);
};

// A city with blackjack tables.
struct Theme : BaseTheme, util::i18n::ITranslationBundleProvider {
    util::i18n::Translation theme; // name of the city
    util::i18n::Translation travelTitle, travelDescription, categoryDescription;
    std::string travelTextColor;
    int32_t botProfileId = 0;
    std::string name() const { return theme.get(); }
    static Ref<const Theme> getByName(std::string_view codeName, model::IGameSpecs&);
    std::string bundleName() const override { return "Themes"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<Theme>&);
};

// Base of items that can be bought with play currencies.
struct CurrencyPurchasableSpec : BaseSpec {
    std::string iconName, feedIcon;
    util::i18n::Translation name;
    std::string preferredCurrency = "CHIPS";
    Dictionary<std::string, double> purchaseOptions; // prices by currency
    double price() const; // in the preferred currency; 0: not for sale
    static void describe(Describe<CurrencyPurchasableSpec>&);
};

// A package that the store sells for money.
struct PackageSpec : BaseSpec {
    // Value of `currency` for subscriptions to the players club.
    static constexpr const char* SUBSCRIPTION = "VIP_SUBSCRIPTION_AWARD";
    util::i18n::Translation name;
    std::string currency; // the currency that the package contains
    int32_t priceTier = 0;
    int32_t externalSpecId = 0; // for subscriptions: id of the PlayerVipTrialPackageSpec
    Dictionary<std::string, std::string> imageUrls; // addresses by name
    static void describe(Describe<PackageSpec>&);
};

struct EmailCampaignSpec : BaseSpec {
    Date startDate, endDate;
    std::string audienceType, emailTemplate, emailSubject, reward;
    int32_t priority = 0, validDurationDays = 0, numClaimsAllowed = 0;
    static void describe(Describe<EmailCampaignSpec>&);
};

}
