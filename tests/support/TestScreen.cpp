#include "support/TestScreen.h"

namespace {

device::StartOptions optionsFor(const TestHome& home, Size pixels, const std::string& content)
{
    device::StartOptions options;
    options.home = home.path;
    options.content = content.empty() ? home.path + "/app" : content;
    options.screen = {int(pixels.width), int(pixels.height)};
    options.panels = false;
    options.offscreen = true;
    return options;
}

device::Window& startDevice(Kernel& kernel, const device::StartOptions& options)
{
    device::installDevice(kernel, options);
    return device::openWindow(kernel, options);
}

Ref<display::Display> openDisplay(Kernel& kernel, const Ref<device::Window>& window)
{
    display::installDisplay(kernel);
    kit::installKit(kernel);
    auto display = kernel.injector.make<display::Display>(window);
    kernel.injector.value(display);
    return display;
}

}

TestScreen::TestScreen(Size pixels, const std::string& content)
    : options(optionsFor(_home, pixels, content))
    , window(&startDevice(*this, options))
    , display(openDisplay(*this, window))
    , services(make<kit::Services>(display->stage()))
    , hand(injector.get<device::Input>(), [this] { frames(1); })
{
    stage().setSize(pixels);
    display->setViewport({0, 0, pixels.width, pixels.height});
    frames(1);
}

TestScreen::~TestScreen()
{
    display->dispose();
    services->dispose();
}
