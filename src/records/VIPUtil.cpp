#include "records/VIPUtil.h"
#include <algorithm>

namespace util {

namespace {

// Finds the first tier that needs more points. The lowest tier is reached by everybody.
size_t firstAbove(VIPUtil::Tiers& tiers, int32_t points)
{
    VIPUtil::sortOnRequiredPoints(tiers);
    size_t next = 1;
    while (next < tiers.size() && tiers[next]->pointsRequired <= points)
        ++next;
    return next;
}

}

void VIPUtil::sortOnRequiredPoints(Tiers& tiers)
{
    std::ranges::stable_sort(tiers, {}, [](const auto& tier) { return tier->pointsRequired; });
}

Ref<const VIPUtil::VIPSpec> VIPUtil::getVIPSpecByPoints(Tiers tiers, int32_t points)
{
    return tiers.empty() ? nullptr : tiers[firstAbove(tiers, points) - 1];
}

Ref<const VIPUtil::VIPSpec> VIPUtil::getNextVIPSpecByPoints(Tiers tiers, int32_t points)
{
    return tiers.empty() ? nullptr : tiers[std::min(firstAbove(tiers, points), tiers.size() - 1)];
}

int32_t VIPUtil::getVIPLevelByPoints(Tiers tiers, int32_t points)
{
    const auto tier = getVIPSpecByPoints(std::move(tiers), points);
    return tier ? tier->index : 0;
}

std::string VIPUtil::getVIPLevelFriendlyNameByPoints(Tiers tiers, int32_t points)
{
    const auto tier = getVIPSpecByPoints(std::move(tiers), points);
    return tier ? tier->friendlyName : "";
}

}
