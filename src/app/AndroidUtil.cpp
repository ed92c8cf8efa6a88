#include "app/AndroidUtil.h"
#include "core/DeviceProfile.h"

namespace util {

DeviceProfile AndroidUtil::createDeviceProfile(int width, int height, int dpi)
{
    constexpr double phonesEnd = 6, longPhonesEnd = 7.5; // inches, diagonal
    constexpr double longest = 1.9; // width / height: no tablet is longer, but most new phones are
    const double diagonal = std::hypot(double(width) / dpi, double(height) / dpi);
    const bool isPhone = diagonal < (width > longest * height ? longPhonesEnd : phonesEnd);
    const bool isWide = double(height) / width < 0.666;
    if (isPhone)
        return {"android", width, height, dpi, PHONE_DPI, ASSET_PROFILE_MOBILE, isWide ? widePhone : ".phone,.touch"};
    return {"android", width, height, dpi, CANONICAL_DPI, ASSET_PROFILE_MOBILE, isWide ? wideTablet : ".touch"};
}

std::string AndroidUtil::computeDeviceString(std::string_view buildProperties)
{
    std::string_view brand, model;
    for (size_t at = 0; at < buildProperties.size();) {
        const size_t end = std::min(buildProperties.find('\n', at), buildProperties.size());
        const std::string_view line = buildProperties.substr(at, end - at);
        at = end + 1;
        const size_t sign = line.find('=');
        if (!line.starts_with("ro.product.") || sign == line.npos)
            continue;
        const std::string_view key = line.substr(11, sign - 11), value = line.substr(sign + 1);
        if (key == "brand" && brand.empty())
            brand = value;
        else if ((key == "model" || key == "type" || key == "device") && model.empty())
            model = value;
    }
    return buildProperties.empty() ? "unknown" : std::string(brand) + " " + std::string(model);
}

}
