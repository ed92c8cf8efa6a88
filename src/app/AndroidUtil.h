#pragma once
#include <string>
#include <string_view>

namespace util {

struct DeviceProfile;

// What the game makes of a device that no profile was written for.
struct AndroidUtil {
    static DeviceProfile createDeviceProfile(int width, int height, int dpi);
    // "Brand Model" from the system's build properties; "unknown" without them.
    static std::string computeDeviceString(std::string_view buildProperties);
};

}
