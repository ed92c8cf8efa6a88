#include "Kernel.h"
#include "base/Random.h"
#include "device/Device.h"
#include "device/Window.h"
#include "display/Display.h"
#include "time/Time.h"
#include <cstdio>
#include <cstring>

int main(int count, const char** arguments)
{
    try {
        const auto options = device::StartOptions::read(std::span(arguments, size_t(count)).subspan(1));
        SystemTime time;
        uint64_t seed;
        std::memcpy(&seed, secureBytes(sizeof seed).data(), sizeof seed);
        Kernel kernel(time, seed);
        device::installDevice(kernel, options);
        display::installDisplay(kernel);
        auto display = kernel.injector.make<display::Display>(Ref<device::Window>(&device::openWindow(kernel, options)));
        display->stage().setColor(0x14213D);
        const int code = kernel.loop.run();
        display->dispose();
        return code;
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "%s\n%s", error.what(), device::StartOptions::usage);
        return 2;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
