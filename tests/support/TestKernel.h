#pragma once
#include "Kernel.h"
#include "time/Time.h"
#include <cmath>

// A kernel whose time moves only when the test says so. Jobs run in the next frame's results.
class TestKernel : public SteppedTime, public Kernel {
public:
    explicit TestKernel(uint64_t seed = 1)
        : Kernel(static_cast<SteppedTime&>(*this), seed)
    {
        loop.workers = 0;
        loop.frame(); // the first frame passes no time
    }

    void frames(int count, double elapsed = 1.0 / 60)
    {
        for (int i = 0; i < count; ++i) {
            step(elapsed);
            loop.frame();
        }
    }
    void seconds(double seconds) { frames(int(std::lround(seconds * 60))); }
};
