#include "Kernel.h"
#include "base/Error.h"

namespace {

Kernel* reigning = nullptr;

void reportToKernel(std::exception_ptr error, std::string_view where)
{
    reigning->report(error, where);
}

}

Kernel::Reign::Reign(Kernel& kernel)
    : before(std::exchange(reigning, &kernel))
{
    setErrorDoor(reportToKernel);
}

Kernel::Reign::~Reign()
{
    freeReleasedObjects();
    reigning = before;
    setErrorDoor(before ? reportToKernel : nullptr);
}

Kernel::Kernel(Time& time, uint64_t seed)
    : _reign(*this)
    , time(time)
    , loop(time)
    , timers(time)
    , random(seed)
    , commands(injector)
    , mediators(injector)
{
    injector.share(time);
    injector.share(loop);
    injector.share(timers);
    injector.share(clock);
    injector.share(animator);
    injector.share(random);
    injector.share(classes);
    injector.share(injector);
    injector.share(commands);
    injector.share(mediators);

    loop.on(MainLoop::Timers, _scope.bind([this] { timers.runDue(); }));
    loop.on(MainLoop::Clocks, _scope.bind([this](const Frame& frame) {
        animator.openFrame();
        clock.advanceTime(frame.elapsed);
        animator.advance(frame.elapsed);
    }));
    loop.on(MainLoop::End, _scope.bind([this] { endFrame(); }));
}

Kernel& Kernel::current()
{
    if (!reigning)
        throw std::logic_error("there is no kernel");
    return *reigning;
}

void Kernel::endFrame()
{
    freeReleasedObjects();
}

void Kernel::report(std::exception_ptr error, std::string_view where)
{
    if (!reporter)
        return printError(error, where);
    try {
        reporter(error, where);
    } catch (...) {
        printError(error, where);
        printError(std::current_exception(), "reporting it");
    }
}
