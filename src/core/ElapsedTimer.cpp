#include "core/ElapsedTimer.h"
#include "Kernel.h"

namespace processes {

ElapsedTimer::ElapsedTimer(bool autoStart)
{
    if (autoStart)
        start();
}

void ElapsedTimer::start()
{
    _startedAt = Kernel::current().time.now();
}

void ElapsedTimer::stop()
{
    if (_startedAt)
        _elapsed = int(_elapsed + Kernel::current().time.now() - *_startedAt);
    _startedAt.reset();
}

int ElapsedTimer::elapsedSeconds()
{
    if (_startedAt) {
        stop();
        start();
    }
    return _elapsed;
}

}
