#pragma once
#include "records/BaseSpec.h"
#include "records/GrantableGeneric.h"
#include "texts/Translation.h"
#include <vector>

namespace dataModel::spec {

// A mission. The master mission of a day is completed when all others are.
struct MissionSpec : BaseSpec {
    static constexpr const char *TAG_DAILY = "DAILY", *TAG_DAILY_MASTER = "DAILY_MASTER";
    std::string imageUrl; // name of its icon in the atlas "DailyChallenge"
    util::i18n::Translation missionTitle;
    std::vector<Ref<const GrantableGeneric>> rewards;
    std::vector<std::string> tags;

    // Current and required progress, set by DailyChallenge::today(). Empty: the mission is completed. The server never sends it.
    mutable std::vector<int32_t> progressFraction;

    bool isTagged(std::string_view tag) const { return std::ranges::find(tags, tag) != tags.end(); }
    static void describe(Describe<MissionSpec>&);
};

}
