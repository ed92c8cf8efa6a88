#pragma once
#include "records/BaseSpec.h"
#include "records/GrantableGeneric.h"
#include "texts/Translation.h"
#include <vector>

namespace dataModel::spec {

// What a mission asks for. The master mission of a day is to finish all others.
struct MissionSpec : BaseSpec {
    static constexpr const char *TAG_DAILY = "DAILY", *TAG_DAILY_MASTER = "DAILY_MASTER";
    std::string imageUrl; // its sign, in the atlas of the day's challenge
    util::i18n::Translation missionTitle;
    std::vector<Ref<const GrantableGeneric>> rewards;
    std::vector<std::string> tags;

    // Done and needed, as the player's record said when somebody looked last; empty: it is complete. Never from the server.
    mutable std::vector<int32_t> progressFraction;

    bool isTagged(std::string_view tag) const { return std::ranges::find(tags, tag) != tags.end(); }
    static void describe(Describe<MissionSpec>&);
};

}
