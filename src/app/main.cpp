#include "Kernel.h"
#include "app/VIVizedoRer.h"
#include "base/Random.h"
#include "desktop/Device.h"
#include "net/Net.h"
#include "time/BootTime.h"
#include "time/Time.h"
#include <cstdio>
#include <malloc.h>

namespace {

// The computer's clock as it was at the start of the game. It runs evenly, also while the computer sleeps: if the player sets the
// clock, nothing ends early, and no request waits until the former time comes again.
class EvenTime : public SystemTime {
public:
    double epochMilliseconds() const override { return std::floor(_epochAtBoot + secondsSinceBoot() * 1000); }

private:
    const double _epochAtBoot = SystemTime::epochMilliseconds() - secondsSinceBoot() * 1000;
};

}

int main(int count, const char** arguments)
{
    mallopt(M_ARENA_MAX, 1); // otherwise the allocator keeps megabytes for each thread that has ever decoded a picture
    if (std::find(arguments, arguments + count, std::string_view("--help")) != arguments + count) {
        std::printf("%s", device::StartOptions::usage);
        return 0;
    }
    try {
        const auto options = device::StartOptions::read(std::span(arguments, size_t(count)).subspan(1));
        EvenTime time;
        uint64_t seed;
        std::memcpy(&seed, secureBytes(sizeof seed).data(), sizeof seed);
        Kernel kernel(time, seed);
        device::installDevice(kernel, options);
        net::installNet(kernel);
        auto application = kernel.injector.make<app::VIVizedoRer>(options);
        const int code = kernel.loop.run();
        application->dispose();
        return code;
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "%s\n%s", error.what(), device::StartOptions::usage);
        return 2;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
