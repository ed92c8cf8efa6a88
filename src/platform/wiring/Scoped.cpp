#include "wiring/Scoped.h"
#include "Kernel.h"

FrameClock& Scoped::clock()
{
    return Kernel::current().clock;
}

Call Scoped::wait(Measure measure, double amount, Callback<> function)
{
    switch (measure) {
    case Seconds:
        return clock().after(amount, std::move(function));
    case Frames:
        return clock().afterFrames(int(amount), std::move(function));
    case Periods:
        return clock().every(amount, std::move(function));
    case Timeout:
        break;
    }
    return Kernel::current().timers.after(int(amount), std::move(function));
}
