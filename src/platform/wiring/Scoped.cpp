#include "wiring/Scoped.h"
#include "base/KernelParts.h"
#include "time/FrameClock.h"
#include "time/Timers.h"

FrameClock& Scoped::clock()
{
    return KernelParts::current().clock;
}

double Scoped::now() const
{
    return KernelParts::current().time.now();
}

double Scoped::epochNow() const
{
    return KernelParts::current().time.epochMilliseconds();
}

Random& Scoped::random() const
{
    return KernelParts::current().random;
}

MainLoop& Scoped::mainLoop() const
{
    return KernelParts::current().loop;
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
    return KernelParts::current().timers.after(int(amount), std::move(function));
}
