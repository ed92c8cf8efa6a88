#include "core/FunctionSequencer.h"
#include "Kernel.h"

namespace processes {

void FunctionSequencer::start()
{
    if (_functions.empty() || _savedFrameRate)
        return;
    MainLoop& loop = Kernel::current().loop;
    _next = 0;
    _savedFrameRate = std::exchange(loop.frameRate, frameRate);
    loop.on(MainLoop::Advance, bind(&FunctionSequencer::runBatch));
    runBatch();
}

void FunctionSequencer::runBatch()
{
    if (_next == _functions.size())
        return finish();
    const Time& time = Kernel::current().time;
    const double begin = time.now();
    do
        _functions[_next++]();
    while (_next < _functions.size() && time.now() - begin <= 1 / frameRate);
}

void FunctionSequencer::finish()
{
    scope().clear();
    if (_savedFrameRate)
        Kernel::current().loop.frameRate = *_savedFrameRate;
    _savedFrameRate.reset();
}

}
