#include "core/VramUtils.h"
#include "base/KernelParts.h"
#include "base/Numbers.h"
#include "display/Display.h"
#include "wiring/Injector.h"

namespace util {

namespace {

double measured = unset;

double measure()
{
    if (!KernelParts::current().injector.find<display::Display>())
        throw std::invalid_argument("'ctx' is null");
    constexpr int largest = 2048, smallest = 256; // sides of the textures
    constexpr double most = 256e6; // a driver without memory of its own would take all that the device has
    std::vector<Ref<display::Texture>> textures;
    double pixels = 0;
    for (int side = largest; side >= smallest; side /= 2) {
        try {
            for (; pixels < most; pixels += double(side) * side)
                textures.push_back(display::Texture::empty(side, side));
        } catch (const display::GpuError&) {
            // a smaller one may still fit
        }
    }
    for (const Ref<display::Texture>& texture : textures)
        texture->dispose();
    return pixels;
}

}

double VramUtils::maxVramMpx()
{
    if (!isSet(measured))
        measured = roundHalfUp(measure() / 1e5) / 10;
    return measured;
}

void VramUtils::reset()
{
    measured = unset;
}

}
