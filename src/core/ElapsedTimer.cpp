#include "core/ElapsedTimer.h"

namespace processes {

ElapsedTimer::ElapsedTimer(bool autoStart)
{
    if (autoStart)
        start();
}

void ElapsedTimer::start()
{
    _startedAt = now();
}

void ElapsedTimer::stop()
{
    if (_startedAt)
        _elapsed = int(_elapsed + now() - *_startedAt);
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
