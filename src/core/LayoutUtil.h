#pragma once
#include "base/Geometry.h"
#include "base/Value.h"
#include <functional>

namespace util {

// What layouts need to know of the device, and how they read texts.
struct LayoutUtil {
    static std::string_view layout; // the folder of the device's art, "tablet43/"; the web has none
    static double deviceDpi(); // points to the inch
    static void setDeviceDpi(double);

    // Each {KEY} of letters, digits, "-" and "_" becomes what is known under it, braces included; unknown ones stay.
    using Known = std::function<const Value&(std::string_view braced)>;
    static std::string contextSubstitution(std::string_view text, const Known&);
    static bool hasContextKey(std::string_view text);
    static std::string_view getSimpleTypeName(std::string_view type); // "ZAZImage" of "ui.controls.ZAZImage"
};

}
