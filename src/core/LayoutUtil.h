#pragma once
#include "base/Geometry.h"
#include "base/Value.h"
#include <functional>

namespace util {

// Device settings for layouts, and helpers for texts in layouts.
struct LayoutUtil {
    static std::string_view layout; // folder of the device's art, "tablet43/"; empty on the web
    static double deviceDpi(); // points per inch
    static void setDeviceDpi(double);

    // Replaces each {KEY} of letters, digits, "-" and "_" by the value that `known` returns for it (called with the braces). Keys
    // without a value stay.
    using Known = std::function<const Value&(std::string_view braced)>;
    static std::string contextSubstitution(std::string_view text, const Known&);
    static bool hasContextKey(std::string_view text);
    static std::string_view getSimpleTypeName(std::string_view type); // "ZAZImage" for "ui.controls.ZAZImage"
};

}
