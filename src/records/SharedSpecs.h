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

// What a collection, an item of the inbox or a subscription pays out.
struct RewardSetSpec : BaseSpec, util::i18n::ITranslationBundleProvider {
    std::vector<Ref<const GrantableGeneric>> rewards;
    util::i18n::Translation canWinComment;
    std::string bundleName() const override { return "Reward"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<RewardSetSpec>&);
};

struct BaseTheme : BaseSpec {
    std::string codeName; // without its blanks a part of asset names
    util::i18n::Translation description;
    bool isLockable = false;
    static void describe(Describe<BaseTheme>&);
};

// A city of blackjack tables to travel to.
struct Theme : BaseTheme, util::i18n::ITranslationBundleProvider {
    util::i18n::Translation theme; // its name
    util::i18n::Translation travelTitle, travelDescription, categoryDescription;
    std::string travelTextColor;
    int32_t botProfileId = 0;
    std::string name() const { return theme.get(); }
    static Ref<const Theme> getByName(std::string_view codeName, model::IGameSpecs&);
    std::string bundleName() const override { return "Themes"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<Theme>&);
};

// Whatever can be bought with one of several currencies.
struct CurrencyPurchasableSpec : BaseSpec {
    std::string iconName, feedIcon;
    util::i18n::Translation name;
    std::string preferredCurrency = "CHIPS";
    Dictionary<std::string, double> purchaseOptions; // prices by currency
    double price() const; // in the preferred currency; 0: not for sale
    static void describe(Describe<CurrencyPurchasableSpec>&);
};

// What the store sells for money.
struct PackageSpec : BaseSpec {
    static constexpr const char* SUBSCRIPTION = "VIP_SUBSCRIPTION_AWARD"; // to the players club, instead of a currency
    util::i18n::Translation name;
    std::string currency; // that it gives
    int32_t priceTier = 0;
    int32_t externalSpecId = 0; // of a subscription: its PlayerVipTrialPackageSpec
    static void describe(Describe<PackageSpec>&);
};

struct EmailCampaignSpec : BaseSpec {
    Date startDate, endDate;
    std::string audienceType, emailTemplate, emailSubject, reward;
    int32_t priority = 0, validDurationDays = 0, numClaimsAllowed = 0;
    static void describe(Describe<EmailCampaignSpec>&);
};

}
