#pragma once
#include <string>
#include <string_view>

namespace util {

struct DeviceProfile;

// Describes Android devices that have no device profile of their own.
struct AndroidUtil {
    static DeviceProfile createDeviceProfile(int width, int height, int dpi);
    // "Brand Model" from the system's build properties; "unknown" if they are empty.
    static std::string computeDeviceString(std::string_view buildProperties);
};

}
