#include "core/DeviceProfile.h"
#include "core/LayoutUtil.h"
#include "display/Display.h"

namespace util {

const DeviceProfile* DeviceProfile::current = nullptr;

const DeviceProfile& DeviceProfile::getDeviceProfileByName(std::string_view name)
{
    auto found = std::ranges::find(DEVICE_PROFILES, name, [](const DeviceProfile* each) { return each->name; });
    return found == std::end(DEVICE_PROFILES) ? DEVICE_PROFILE_WEB : **found;
}

Viewport DeviceProfile::createViewport(int screenWidth, int screenHeight) const
{
    const double pointsPerPixel = double(canonicalDpi) / deviceDpi;
    const Size stage{deviceWidth * pointsPerPixel, deviceHeight * pointsPerPixel};

    // A screen with another aspect ratio than the device's gets bars at its sides.
    Rect pixels{0, 0, double(screenWidth), double(screenHeight)};
    const double wanted = double(deviceHeight) / deviceWidth, given = screenWidth > 0 ? pixels.height / pixels.width : wanted;
    if (given < wanted) {
        pixels.width = std::floor(pixels.height / wanted);
        pixels.x = std::floor((screenWidth - pixels.width) / 2);
    } else if (given > wanted) {
        pixels.height = std::floor(pixels.width * wanted);
        pixels.y = std::floor((screenHeight - pixels.height) / 2);
    }
    return {pixels, stage, assetProfile.scaleFactor * EXPECTED_WIDTH / stage.width};
}

void DeviceProfile::resize(display::Display& display, Size window) const
{
    const Viewport viewport = createViewport(int(window.width), int(window.height));
    ViewportUtil::layoutWidth = viewport.stage.width;
    ViewportUtil::layoutHeight = viewport.stage.height;
    ViewportUtil::textureScale = viewport.textureScale;
    LayoutUtil::setDeviceDpi(canonicalDpi);
    display.stage().setSize(viewport.stage);
    display.setViewport(viewport.pixels);
}

}
