#pragma once
#include "Kernel.h"
#include "base/Error.h"
#include "base/Trace.h"
#include "support/Printing.h"
#include "time/Time.h"
#include <cmath>
#include <csignal>
#include <gtest/gtest.h>

#ifndef __SANITIZE_ADDRESS__ // it tells more
// A test that crashes says where.
inline const auto handlerBefore = std::signal(SIGSEGV, [](int sign) {
    std::fprintf(stderr, "crashed in\n%s", Trace().text().c_str());
    std::signal(sign, SIG_DFL);
});
#endif

// A kernel whose time only moves when the test steps it. Background jobs run within the next frame. An error that the game
// reports fails the test unless it calls takeReported().
class TestKernel : public SteppedTime, public Kernel {
public:
    explicit TestKernel(uint64_t seed = 1)
        : Kernel(static_cast<SteppedTime&>(*this), seed)
    {
        reporter = [this](std::exception_ptr error, std::string_view) { _reported.push_back(messageOf(error)); };
        loop.workers = 0;
        loop.frame(); // the first frame passes no time
    }

    ~TestKernel()
    {
        auto fail = [](std::string_view error, std::string_view where) { ADD_FAILURE() << where << ": " << error; };
        for (const std::string& error : _reported)
            fail(error, "reported");
        reporter = [fail](std::exception_ptr error, std::string_view where) { fail(messageOf(error), where); };
    }

    virtual void frames(int count, double elapsed = 1.0 / 60)
    {
        for (int i = 0; i < count; ++i) {
            step(elapsed);
            loop.frame();
        }
    }
    void seconds(double seconds) { frames(int(std::lround(seconds * 60))); }

    std::vector<std::string> takeReported() { return std::exchange(_reported, {}); }

private:
    std::vector<std::string> _reported;
};
