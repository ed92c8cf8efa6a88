#include "records/VIPUtil.h"
#include <algorithm>

namespace util {

namespace {

// Finds the first tier that needs more points. The lowest tier is reached by everybody.
size_t firstAbove(VIPUtil::Tiers& tiers, int32_t points)
{
    std::ranges::stable_sort(tiers, {}, [](const auto& tier) { return tier->pointsRequired; });
    size_t next = 1;
    while (next < tiers.size() && tiers[next]->pointsRequired <= points)
        ++next;
    return next;
}

}

Ref<const VIPUtil::VIPSpec> VIPUtil::getVIPSpecByPoints(Tiers tiers, int32_t points)
{
    return tiers.empty() ? nullptr : tiers[firstAbove(tiers, points) - 1];
}

Ref<const VIPUtil::VIPSpec> VIPUtil::getNextVIPSpecByPoints(Tiers tiers, int32_t points)
{
    return tiers.empty() ? nullptr : tiers[std::min(firstAbove(tiers, points), tiers.size() - 1)];
}

std::string VIPUtil::getVIPLevelFriendlyNameByPoints(Tiers tiers, int32_t points)
{
    const auto tier = getVIPSpecByPoints(std::move(tiers), points);
    return tier ? tier->friendlyName : "";
}

}
