#include "kit/Gallery.h"
#include "Kernel.h"
#include "desktop/Device.h"
#include "device/Window.h"
#include "display/Display.h"
#include "kit/Services.h"
#include "support/Fonts.h"
#include "time/Time.h"
#include <iostream>

// Shows the gallery of controls in a window, to try with mouse and keyboard.
int main(int count, const char** arguments)
{
    try {
        SystemTime time;
        Kernel kernel(time, 1);
        const auto options = device::StartOptions::read(std::span(arguments, size_t(count)).subspan(1));
        device::installDevice(kernel, options);
        Ref<device::Window> window(&device::openWindow(kernel, options));
        auto display = kernel.injector.make<display::Display>(window);
        auto services = make<kit::Services>(display->stage());
        addTestFonts(display::Fonts::current());

        const Size stage{1100, 700}, pixels = window->pixels();
        const double scale = std::min(pixels.width / stage.width, pixels.height / stage.height);
        display->stage().setSize(stage);
        display->setViewport(
            {std::floor((pixels.width - stage.width * scale) / 2), 0, stage.width * scale, stage.height * scale});
        auto theme = showGallery(kernel, display->stage());
        const int code = kernel.loop.run();
        display->dispose();
        services->dispose();
        return code;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
