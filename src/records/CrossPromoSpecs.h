#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include "texts/Translation.h"

// Campaigns for other games of the house.
namespace dataModel::spec {

struct CrossPromoIncentiveSpec : Record {
    double rewardAmount = unset;
    util::i18n::Translation rewardMessage;
    static void describe(Describe<CrossPromoIncentiveSpec>&);
};

struct CrossPromoVariantSpec : Record {
    Dictionary<std::string, Ref<const CrossPromoIncentiveSpec>> incentives; // by what the player does over there
    static void describe(Describe<CrossPromoVariantSpec>&);
};

struct CrossPromoSpec : BaseSpec {
    std::string campaignName;
    Dictionary<std::string, Ref<const CrossPromoVariantSpec>> variants; // by name; each player sees one
    static void describe(Describe<CrossPromoSpec>&);
};

}
