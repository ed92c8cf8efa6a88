#include "map/SlotsMapSpec.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void SlotsMapSpec::describe(Describe<SlotsMapSpec>& c)
{
    using T = SlotsMapSpec;
    c.base<BaseSpec>();
    c.fields<&T::mainLayout, &T::scrollSpeed, &T::maxBoundary, &T::minBoundary, &T::backgroundMultiplier,
        &T::midgroundMultiplier, &T::foregroundMultiplier, &T::touchSensitivity, &T::friction, &T::machineSpecIds,
        &T::collectibleSpecIds, &T::collectionSpecId, &T::mapTicketSpecId>();
    c.property(
        "mapProgressCheckpoints", [](const T& map) { return map.mapProgressCheckpoints; },
        [](T& map, int32_t count) { map.mapProgressCheckpoints = std::clamp(count, 0, 100); });
}

void MapTicketSpec::describe(Describe<MapTicketSpec>& c)
{
    using T = MapTicketSpec;
    c.base<BaseSpec>();
    c.fields<&T::name, &T::image, &T::preferredCurrency, &T::purchaseOptions>();
}

}
