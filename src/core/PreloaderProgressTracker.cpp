#include "core/PreloaderProgressTracker.h"
#include "base/KernelParts.h"
#include "core/StringUtil.h"
#include "wiring/Injector.h"

namespace model {

PreloaderProgressTracker& PreloaderProgressTracker::instance()
{
    Injector& injector = KernelParts::current().injector;
    injector.singleton<PreloaderProgressTracker>(); // the splash screen uses it before installCore() has run
    return injector.get<PreloaderProgressTracker>();
}

void PreloaderProgressTracker::setTotalProgress(double steps)
{
    _totalProgress = steps;
    _showProgress(_currentProgress, _totalProgress);
}

void PreloaderProgressTracker::setCurrentProgress(double steps)
{
    _currentProgress = steps;
    _showProgress(_currentProgress, _totalProgress);
}

void PreloaderProgressTracker::updateBarrierTrackerData(const std::string& barrier, std::vector<std::string> missingSignals)
{
    if (missingSignals.empty())
        _barriers.remove(barrier);
    else
        _barriers[barrier] = std::move(missingSignals);
    reportBarriers();
}

void PreloaderProgressTracker::setProgressFunction(Callback<double, double> function)
{
    _showProgress = std::move(function);
    _showProgress(_currentProgress, _totalProgress);
}

void PreloaderProgressTracker::setBarrierTrackerFunction(Callback<const std::string&> function)
{
    _showBarriers = std::move(function);
    reportBarriers();
}

void PreloaderProgressTracker::addBytesLoaded(double bytes)
{
    if (_countsBytes)
        _bytesLoaded += bytes;
}

double PreloaderProgressTracker::reportMegabytesLoaded()
{
    _countsBytes = false;
    return _bytesLoaded / 1048576;
}

void PreloaderProgressTracker::reportBarriers() const
{
    std::string text;
    for (const auto& [barrier, signals] : _barriers)
        text += barrier + " - " + util::StringUtil::join(signals, ",") + "\n";
    _showBarriers(text);
}

}
