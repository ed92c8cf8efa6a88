#include "map/SlotsMapSpec.h"
#include "core/StringUtil.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void SlotsMapSpec::describe(Describe<SlotsMapSpec>& c)
{
    using T = SlotsMapSpec;
    c.base<BaseSpec>();
    c.fields<&T::mainLayout, &T::scrollSpeed, &T::maxBoundary, &T::minBoundary, &T::backgroundMultiplier, &T::midgroundMultiplier,
        &T::foregroundMultiplier, &T::touchSensitivity, &T::friction, &T::machineSpecIds, &T::collectibleSpecIds,
        &T::collectionSpecId, &T::mapTicketSpecId>();
    c.property(
        "mapProgressCheckpoints", [](const T& map) { return map.mapProgressCheckpoints; },
        [](T& map, int32_t count) { map.mapProgressCheckpoints = std::clamp(count, 0, 100); });
}

std::string MapTicketSpec::imageUrl() const
{
    constexpr std::string_view word = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
    std::string given = name, file(util::StringUtil::trim(image));
    std::erase(given, ' ');
    for (size_t at = 0; (at = file.find('{', at)) != file.npos;) {
        const size_t end = file.find_first_not_of(word, at + 1);
        const bool isPlaceholder = end != file.npos && file[end] == '}' && end > at + 1;
        if (isPlaceholder)
            file.replace(at, end + 1 - at, given);
        at += isPlaceholder ? given.size() : 1;
    }
    return file.empty() ? file : "images2/Collections/" + file;
}

double MapTicketSpec::price() const
{
    const double* price = purchaseOptions.find(preferredCurrency);
    return price && *price > 0 ? *price : 0;
}

void MapTicketSpec::describe(Describe<MapTicketSpec>& c)
{
    using T = MapTicketSpec;
    c.base<BaseSpec>();
    c.fields<&T::name, &T::image, &T::preferredCurrency, &T::purchaseOptions>();
}

}
