#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include "texts/Translation.h"

// Campaigns for other games of the house.
namespace dataModel::spec {

struct CrossPromoIncentiveSpec : Record {
    double rewardAmount = unset;
    std::string rewardType = "CHIPS";
    std::string rewardSpine; // the skeleton that shows it
    util::i18n::Translation rewardMessage;
    uint32_t claimLimit = 1;
    static void describe(Describe<CrossPromoIncentiveSpec>&);
};

// What one part of the players sees. Pictures lie in "images2/Xpromos/"; a skeleton goes before a picture.
struct CrossPromoVariantSpec : Record {
    std::string spine, image, message; // beside other offers
    std::string heroSpine, heroImage; // in a dialog of its own
    std::string inboxImage; // and among the player's letters
    util::i18n::Translation inboxTitle, inboxSubtitle;
    Dictionary<std::string, Ref<const CrossPromoIncentiveSpec>> incentives; // by what the player does over there
    static void describe(Describe<CrossPromoVariantSpec>&);
};

struct CrossPromoSpec : BaseSpec {
    std::string campaignName, title;
    bool allowRecentPayers = false, allowNewPlayers = false;
    std::string clickURL, impressionURL;
    std::vector<std::string> supportedPlatforms; // "IOS", "ANDROID"; none: nobody sees it
    Dictionary<std::string, Ref<const CrossPromoVariantSpec>> variants; // by name; each player sees one
    static void describe(Describe<CrossPromoSpec>&);
};

}
