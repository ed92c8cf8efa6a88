#include "core/GraphicsUtil.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "core/IStatsController.h"
#include "device/DeviceInfo.h"
#include "device/Window.h"
#include "display/Display.h"
#include "wiring/Injector.h"

namespace util {

using display::QuadBatch;

void GraphicsUtil::line(QuadBatch& batch, Point start, Point end, const Stroke& stroke, LineEnd style)
{
    const double half = stroke.weight / 2, dx = end.x - start.x, dy = end.y - start.y;
    // The vector from the middle of an end to one of its corners.
    Point corner{dy, -dx};
    if (dx == 0 || style == LineEnd::Horizontal)
        corner = {half, 0};
    else if (dy == 0 || style == LineEnd::Vertical)
        corner = {0, -half};
    else
        corner = {corner.x / std::hypot(dx, dy) * half, corner.y / std::hypot(dx, dy) * half};
    auto quad = make<display::Quad>(1, 1, stroke.color);
    quad->setCorner(0, start.x + corner.x, start.y + corner.y);
    quad->setCorner(2, start.x - corner.x, start.y - corner.y);
    quad->setCorner(1, end.x + corner.x, end.y + corner.y);
    quad->setCorner(3, end.x - corner.x, end.y - corner.y);
    batch.add(*quad, stroke.alpha, stroke.blendMode);
}

void GraphicsUtil::box(QuadBatch& batch, const Rect& box, const Stroke& stroke)
{
    const double weight = stroke.weight, half = weight / 2, left = box.x - half, top = box.y - half;
    for (const Rect& side : {Rect{left, top, weight, box.height + weight},
             Rect{left + box.width, top, weight, box.height + weight}, Rect{left + weight, top, box.width - weight, weight},
             Rect{left + weight, top + box.height, box.width - weight, weight}}) {
        auto quad = make<display::Quad>(side.width, side.height, stroke.color);
        quad->setX(side.x);
        quad->setY(side.y);
        batch.add(*quad, stroke.alpha, stroke.blendMode);
    }
}

Ref<display::Image> GraphicsUtil::createImage(Ref<display::Texture> texture, display::Smoothing smoothing)
{
    auto image = make<display::Image>(std::move(texture));
    image->setSmoothing(smoothing);
    return image;
}

Ref<display::Texture> GraphicsUtil::createBackgroundBlur(display::Display& display)
{
    const double share = 0.05 * display.viewport().width / display.stage().size().width;
    return display::Texture::fromBitmap(
        display.picture({.scale = share, .background = display.stage().color()}), {.scale = share});
}

void GraphicsUtil::lowMemoryCheck(const display::GpuError& error)
{
    if (error.code() != display::GpuError::OutOfMemory || useDownsample)
        return;
    Injector& injector = KernelParts::current().injector;
    const std::string device = injector.get<device::DeviceInfo>().capabilities;
    if (auto stats = injector.find<service::IStatsController>())
        stats->event({"LowMemory", "UseDownsample", "device", device});
    log(Level::ERROR, "Low memory occured, downsampling device : " + device);
    useDownsample = true;
    if (auto window = injector.find<device::Window>())
        window->renewContext();
}

void GraphicsUtil::disposeGLContext()
{
    constexpr int pause = 50; // milliseconds
    auto* window = KernelParts::current().injector.find<device::Window>();
    if (!window)
        return;
    window->timeout(pause, [window] {
        log(Level::DEBUG, "Disposing of current GL context...");
        ++glContextDisposalCount;
        window->renewContext();
    });
}

}
