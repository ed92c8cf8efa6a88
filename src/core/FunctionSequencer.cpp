#include "core/FunctionSequencer.h"
#include "time/MainLoop.h"

namespace processes {

void FunctionSequencer::start()
{
    if (_functions.empty() || _savedFrameRate)
        return;
    MainLoop& loop = mainLoop();
    _next = 0;
    _savedFrameRate = std::exchange(loop.frameRate, frameRate);
    loop.on(MainLoop::Advance, bind(&FunctionSequencer::runBatch));
    runBatch();
}

void FunctionSequencer::callAll()
{
    for (const Callback<>& function : std::vector(_functions))
        function();
}

void FunctionSequencer::runBatch()
{
    if (_next == _functions.size())
        return finish();
    const double begin = now();
    do
        _functions[_next++]();
    while (_next < _functions.size() && now() - begin <= 1 / frameRate);
}

void FunctionSequencer::finish()
{
    scope().clear();
    if (_savedFrameRate)
        mainLoop().frameRate = *_savedFrameRate;
    _savedFrameRate.reset();
}

}
