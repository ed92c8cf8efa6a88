#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include "texts/Translation.h"

// Advertising campaigns for the maker's other games.
namespace dataModel::spec {

struct CrossPromoIncentiveSpec : Record {
    double rewardAmount = unset;
    std::string rewardType = "CHIPS";
    std::string rewardSpine; // skeleton animation that shows the reward
    util::i18n::Translation rewardMessage;
    uint32_t claimLimit = 1;
    static void describe(Describe<CrossPromoIncentiveSpec>&);
};

// One variant of a campaign; each player sees only one. Pictures are in "images2/Xpromos/". If both a skeleton and a picture are
// given, the skeleton is shown.
struct CrossPromoVariantSpec : Record {
    std::string spine, image, message; // shown together with other offers
    std::string heroSpine, heroImage; // shown in a dialog of its own
    std::string inboxImage; // shown in the inbox
    util::i18n::Translation inboxTitle, inboxSubtitle;
    Dictionary<std::string, Ref<const CrossPromoIncentiveSpec>> incentives; // reward by the player's action in the other game
    static void describe(Describe<CrossPromoVariantSpec>&);
};

struct CrossPromoSpec : BaseSpec {
    std::string campaignName, title;
    bool allowRecentPayers = false, allowNewPlayers = false;
    std::string clickURL, impressionURL;
    std::vector<std::string> supportedPlatforms; // "IOS", "ANDROID"; empty: nobody sees the campaign
    Dictionary<std::string, Ref<const CrossPromoVariantSpec>> variants; // by name
    static void describe(Describe<CrossPromoSpec>&);
};

}
