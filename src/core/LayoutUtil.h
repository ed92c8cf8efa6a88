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
    static constexpr const char *ORIENT_LANDSCAPE = "landscape", *ORIENT_PORTRAIT = "portrait";
    // The screen in pixels when it is held like that. Other texts leave the point unchanged.
    static void getDeviceDimensions(Point&, std::string_view orientation);

    // Replaces each {KEY} of letters, digits, "-" and "_" by the value that `known` returns for it (called with the braces). Keys
    // without a value stay.
    using Known = std::function<const Value&(std::string_view braced)>;
    static std::string contextSubstitution(std::string_view text, const Known&);
    static bool hasContextKey(std::string_view text);
    static std::string_view getSimpleTypeName(std::string_view type); // "ZAZImage" for "ui.controls.ZAZImage"
    // For messages about an id that isn't found: those that contain its last part ("ok" of "dialog/ok"), one per line.
    static std::string findPossibleControlIds(std::string_view id, const std::vector<std::string>& known);
};

}
