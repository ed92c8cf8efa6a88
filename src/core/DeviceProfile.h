#pragma once
#include "base/Geometry.h"
#include "base/Numbers.h"
#include <string_view>

namespace display {
class Display;
}

namespace util {

// The resolution of the art for a kind of device, and the folder that contains it.
struct AssetProfile {
    double scaleFactor; // pixels per point of a stage that is 1024 points wide
    std::string_view path; // "tablet43/"; empty for the main folder
};
inline constexpr AssetProfile ASSET_PROFILE_WEB{1600. / 1024, ""};
inline constexpr AssetProfile ASSET_PROFILE_MOBILE{1, "tablet43/"};
inline constexpr AssetProfile ASSET_PROFILE_HIRES{2, "Retina43/"};

inline constexpr int PHONE_DPI = 326, CANONICAL_DPI = 132;
inline constexpr double EXPECTED_WIDTH = 1024; // width in points of the stage that the art is made for

// The part of the screen that shows the stage, and the stage's size in points.
struct Viewport {
    Rect pixels;
    Size stage;
    double textureScale;
};

// A device as layouts and art see it. The stage has canonicalDpi points per inch, whatever the real screen has.
struct DeviceProfile {
    std::string_view name;
    int deviceWidth, deviceHeight; // pixels, in landscape
    int deviceDpi, canonicalDpi;
    AssetProfile assetProfile;
    std::string_view layoutVariants; // ".phoneWide,.phone,.touch": the first variant that a layout contains is used

    static const DeviceProfile* current; // null until the display has opened; then never changed
    static const DeviceProfile& getDeviceProfileByName(std::string_view); // unknown names give the web profile

    Viewport createViewport(int screenWidth, int screenHeight) const;
    void resize(display::Display&, Size window) const; // window size in pixels
};

// Values of the current profile; unset until DeviceProfile::resize() is first called.
struct ViewportUtil {
    static inline double layoutWidth = unset, layoutHeight = unset; // stage size in points
    static inline double textureScale = unset; // pixels per point of textures made from pictures
};

inline constexpr std::string_view widePhone = ".phoneWide,.phone,.touch", wideTablet = ".tabletWide,.wide,.touch";
inline constexpr DeviceProfile DEVICE_PROFILE_WEB{"web", 1024, 576, 132, CANONICAL_DPI, ASSET_PROFILE_WEB, ".wide"};
inline constexpr DeviceProfile DEVICE_PROFILE_IPAD{"iPad", 1024, 768, 132, CANONICAL_DPI, ASSET_PROFILE_MOBILE, ".touch"};
inline constexpr DeviceProfile DEVICE_PROFILE_IPAD_PRO{
    "iPad Pro", 2732, 2048, 264, CANONICAL_DPI, ASSET_PROFILE_MOBILE, ".touch"};
inline constexpr DeviceProfile DEVICE_PROFILE_IPAD_RETINA{
    "iPad3 - Air2", 2048, 1536, 264, CANONICAL_DPI, ASSET_PROFILE_MOBILE, ".touch"};
inline constexpr DeviceProfile DEVICE_PROFILE_IPAD_MINI{"Mini", 1024, 768, 163, CANONICAL_DPI, ASSET_PROFILE_MOBILE, ".touch"};
inline constexpr DeviceProfile DEVICE_PROFILE_IPAD_MINI_RETINA{
    "Mini Retina", 2048, 1536, 326, PHONE_DPI, ASSET_PROFILE_MOBILE, ".touch"};
inline constexpr DeviceProfile DEVICE_PROFILE_IPHONE4{
    "iPhone 4", 960, 640, 326, PHONE_DPI, ASSET_PROFILE_MOBILE, ".phone,.touch"};
inline constexpr DeviceProfile DEVICE_PROFILE_IPHONE5{"iPhone 5", 1136, 640, 326, PHONE_DPI, ASSET_PROFILE_MOBILE, widePhone};
inline constexpr DeviceProfile DEVICE_PROFILE_IPHONE6{"iPhone 6", 1334, 750, 326, PHONE_DPI, ASSET_PROFILE_MOBILE, widePhone};
inline constexpr DeviceProfile DEVICE_PROFILE_IPHONE6PLUS{
    "iPhone 6 Plus", 1920, 1080, 401, PHONE_DPI, ASSET_PROFILE_MOBILE, widePhone};
inline constexpr DeviceProfile DEVICE_PROFILE_N5{"Nexus 5", 1920, 1080, 445, PHONE_DPI, ASSET_PROFILE_MOBILE, widePhone};
inline constexpr DeviceProfile DEVICE_PROFILE_N7{"Nexus 7", 1280, 800, 216, CANONICAL_DPI, ASSET_PROFILE_MOBILE, wideTablet};
inline constexpr DeviceProfile DEVICE_PROFILE_N10{"Nexus 10", 2560, 1600, 300, CANONICAL_DPI, ASSET_PROFILE_MOBILE, wideTablet};
inline constexpr DeviceProfile DEVICE_PROFILE_GALAXY_TAB{
    "Galaxy Tab", 1280, 752, 160, CANONICAL_DPI, ASSET_PROFILE_MOBILE, wideTablet};
inline constexpr DeviceProfile DEVICE_PROFILE_S3{"Galaxy S3", 1280, 720, 306, PHONE_DPI, ASSET_PROFILE_MOBILE, widePhone};
inline constexpr DeviceProfile DEVICE_PROFILE_S3_MINI{
    "Galaxy S3 Mini", 800, 480, 233, PHONE_DPI, ASSET_PROFILE_MOBILE, widePhone};
inline constexpr DeviceProfile DEVICE_PROFILE_S4{"Galaxy S4", 1920, 1080, 441, PHONE_DPI, ASSET_PROFILE_MOBILE, widePhone};
inline constexpr DeviceProfile DEVICE_PROFILE_S5{"Galaxy S5", 1920, 1080, 432, PHONE_DPI, ASSET_PROFILE_MOBILE, widePhone};
inline constexpr DeviceProfile DEVICE_PROFILE_HTC_EVO{"HTC EVO", 800, 480, 217, PHONE_DPI, ASSET_PROFILE_MOBILE, widePhone};
inline constexpr DeviceProfile DEVICE_PROFILE_KINDLE_FIRE{
    "Kindle Fire", 1024, 600, 169, CANONICAL_DPI, ASSET_PROFILE_MOBILE, wideTablet};
inline constexpr DeviceProfile DEVICE_PROFILE_KINDLE_FIRE_HD{
    "Kindle Fire HD", 1280, 800, 240, CANONICAL_DPI, ASSET_PROFILE_MOBILE, wideTablet};
inline constexpr DeviceProfile DEVICE_PROFILE_KINDLE_FIRE_HDX{
    "Kindle Fire HDX", 1920, 1200, 320, CANONICAL_DPI, ASSET_PROFILE_MOBILE, wideTablet};
inline constexpr DeviceProfile DEVICE_PROFILE_MOTO_G{"Moto G", 1280, 720, 329, PHONE_DPI, ASSET_PROFILE_MOBILE, widePhone};
inline constexpr const DeviceProfile* DEVICE_PROFILES[] = {&DEVICE_PROFILE_WEB, &DEVICE_PROFILE_IPAD, &DEVICE_PROFILE_IPAD_PRO,
    &DEVICE_PROFILE_IPAD_RETINA, &DEVICE_PROFILE_IPAD_MINI, &DEVICE_PROFILE_IPAD_MINI_RETINA, &DEVICE_PROFILE_IPHONE4,
    &DEVICE_PROFILE_IPHONE5, &DEVICE_PROFILE_IPHONE6, &DEVICE_PROFILE_IPHONE6PLUS, &DEVICE_PROFILE_N5, &DEVICE_PROFILE_N7,
    &DEVICE_PROFILE_N10, &DEVICE_PROFILE_GALAXY_TAB, &DEVICE_PROFILE_S3, &DEVICE_PROFILE_S3_MINI, &DEVICE_PROFILE_S4,
    &DEVICE_PROFILE_S5, &DEVICE_PROFILE_HTC_EVO, &DEVICE_PROFILE_KINDLE_FIRE, &DEVICE_PROFILE_KINDLE_FIRE_HD,
    &DEVICE_PROFILE_KINDLE_FIRE_HDX, &DEVICE_PROFILE_MOTO_G};

}
