#pragma once
#include "records/VIPSpec.h"
#include <vector>

namespace util {

// Which tier of the players club the points of a player are worth. Without any tiers there is none.
struct VIPUtil {
    using VIPSpec = dataModel::spec::VIPSpec;
    using Tiers = std::vector<Ref<const VIPSpec>>; // in any order

    static Ref<const VIPSpec> getVIPSpecByPoints(Tiers, int32_t points); // below the lowest: the lowest
    static Ref<const VIPSpec> getNextVIPSpecByPoints(Tiers, int32_t points); // at the top: the same
    static int32_t getVIPLevelByPoints(Tiers, int32_t points);
    static std::string getVIPLevelFriendlyNameByPoints(Tiers, int32_t points);
};

}
