#pragma once
#include "records/VIPSpec.h"
#include <vector>

namespace util {

// Finds the tier of the players club for a number of points. Null if the list of tiers is empty.
struct VIPUtil {
    using VIPSpec = dataModel::spec::VIPSpec;
    using Tiers = std::vector<Ref<const VIPSpec>>; // in any order

    static void sortOnRequiredPoints(Tiers&); // the lowest tier first
    static Ref<const VIPSpec> getVIPSpecByPoints(Tiers, int32_t points); // at least the lowest tier
    static Ref<const VIPSpec> getNextVIPSpecByPoints(Tiers, int32_t points); // the next tier; for the highest tier itself
    static int32_t getVIPLevelByPoints(Tiers, int32_t points);
    static std::string getVIPLevelFriendlyNameByPoints(Tiers, int32_t points);
};

}
