#pragma once
#include "base/Scope.h"
#include "time/FrameClock.h"
#include "time/MainLoop.h"
#include "time/Timers.h"

// One per program; a test makes one, steps it and drops it.
class Kernel {
public:
    Kernel(Time&, uint64_t seed);
    ~Kernel();
    static Kernel& current();

    Time& time;
    MainLoop loop;
    ::Timers timers;
    FrameClock clock;

    void endFrame();

private:
    Scope _scope;
    Kernel* const _outer;
};
