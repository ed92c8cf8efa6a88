#include "core/ProgressTrackerModel.h"

namespace model {

void ProgressTrackerModel::resetProgress(double steps, double loaderUnits)
{
    _totalProgress = steps;
    _currentProgress = 0;
    _totalLoaderProgress = loaderUnits;
    _loaderProgress = 0;
    updateProgress();
}

void ProgressTrackerModel::setCurrentProgress(double steps)
{
    _currentProgress = steps;
    updateProgress();
}

void ProgressTrackerModel::setTotalProgress(double steps)
{
    _totalProgress = steps;
    updateProgress();
}

void ProgressTrackerModel::trackLoaderProgress(Signal<double, double>& loader)
{
    _loader = listen(loader, &ProgressTrackerModel::loaded);
}

void ProgressTrackerModel::loaded(double bytes, double allBytes)
{
    double progress = allBytes > 0 ? bytes / allBytes * _totalLoaderProgress : 0;
    if (progress <= _loaderProgress) // the total has grown: never let the progress bar go back
        return;
    _loaderProgress = progress;
    updateProgress();
}

void ProgressTrackerModel::updateProgress()
{
    if (_currentProgress >= _totalProgress) {
        _loader.disconnect();
        _loaderProgress = _totalLoaderProgress;
    }
    progressTrackerSignal.dispatch(_currentProgress + _loaderProgress, _totalProgress + _totalLoaderProgress);
}

}
