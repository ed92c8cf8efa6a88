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
    : KernelParts{time, _loop, _timers, _clock, _animator, _random, _classes, _injector, _commands, _mediators}
    , _reign(*this)
    , _loop(time)
    , _timers(time)
    , _random(seed)
    , _commands(_injector)
    , _mediators(_injector)
{
    injector.share(*this);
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

KernelParts& KernelParts::current()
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
