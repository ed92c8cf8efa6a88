#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace model {

// Numbers of steps and loader units for ProgressTrackerModel::resetProgress().
struct ProgressTrackerData {
    static constexpr double TOTAL_PROGRESS_SLOTS = 12, TOTAL_LOAD_PROGRESS_SLOTS = 108, TOTAL_PROGRESS_SLOTS_TOURNAMENT = 5,
                            TOTAL_PROGRESS_BLACKJACK = 5, TOTAL_PROGRESS_VIDEOPOKER = 5, TOTAL_PROGRESS_POKER = 5,
                            TOTAL_PROGRESS_LOBBY = 5;
};

// The loading progress of a lobby or game: counted steps, plus the loaded bytes converted to further units.
class ProgressTrackerModel : public Scoped {
public:
    static constexpr double TOTAL_LOADER_PROGRESS = 3;

    void resetProgress(double steps, double loaderUnits = TOTAL_LOADER_PROGRESS);
    void incrementProgress() { setCurrentProgress(_currentProgress + 1); }
    void setCurrentProgress(double);
    void setTotalProgress(double);
    double currentProgress() const { return _currentProgress; }
    double totalProgress() const { return _totalProgress; }

    // Follows the progress in bytes that a loader reports, until all steps are done.
    void trackLoaderProgress(Signal<double, double>& loader);

    Signal<double, double> progressTrackerSignal{"ProgressTrackerModel_progressTrackerSignal"}; // units done, total units

private:
    void loaded(double bytes, double allBytes);
    void updateProgress();

    double _currentProgress = 0, _totalProgress = 0;
    double _loaderProgress = 0, _totalLoaderProgress = 0;
    Connection _loader;
};

}
