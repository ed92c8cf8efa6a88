#include "core/FPSTracker.h"
#include "time/MainLoop.h"
#include <numeric>

namespace util {

double FPSTracker::averageFps() const
{
    size_t count = std::min(_frames, _rates.size());
    return count ? std::accumulate(_rates.begin(), _rates.begin() + count, 0.0) / double(count) : 0;
}

void FPSTracker::postConstruct()
{
    _lastFrame = now();
    mainLoop().on(MainLoop::Input, bind(&FPSTracker::frameBegan));
}

void FPSTracker::frameBegan(const Frame& frame)
{
    double seconds = frame.now - std::exchange(_lastFrame, frame.now);
    if (seconds > 0) {
        _rates[frameIndex()] = 1 / seconds;
        ++_frames;
    }
}

}
