#include "Kernel.h"
#include "base/Object.h"
#include <stdexcept>

namespace {
Kernel* innermost = nullptr;
}

Kernel::Kernel(Time& time, uint64_t)
    : time(time)
    , loop(time)
    , timers(time)
    , _outer(std::exchange(innermost, this))
{
    loop.on(MainLoop::Timers, _scope.bind([this] { timers.runDue(); }));
    loop.on(MainLoop::Clocks, _scope.bind([this](const Frame& frame) { clock.advanceTime(frame.elapsed); }));
    loop.on(MainLoop::End, _scope.bind([this] { endFrame(); }));
}

Kernel::~Kernel()
{
    endFrame();
    innermost = _outer;
}

Kernel& Kernel::current()
{
    if (!innermost)
        throw std::logic_error("there is no kernel");
    return *innermost;
}

void Kernel::endFrame()
{
    freeReleasedObjects();
}
