#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace model {

// Steps and loader units that the ways into a lobby or game count.
struct ProgressTrackerData {
    static constexpr double TOTAL_PROGRESS_SLOTS = 12, TOTAL_LOAD_PROGRESS_SLOTS = 108, TOTAL_PROGRESS_SLOTS_TOURNAMENT = 5,
                            TOTAL_PROGRESS_BLACKJACK = 5, TOTAL_PROGRESS_VIDEOPOKER = 5, TOTAL_PROGRESS_LOBBY = 5;
};

// How far a lobby or game has loaded: steps that are counted, and the loaded bytes as further units.
class ProgressTrackerModel : public Scoped {
public:
    static constexpr double TOTAL_LOADER_PROGRESS = 3;

    void resetProgress(double steps, double loaderUnits = TOTAL_LOADER_PROGRESS);
    void incrementProgress() { setCurrentProgress(_currentProgress + 1); }
    void setCurrentProgress(double);
    double currentProgress() const { return _currentProgress; }
    double totalProgress() const { return _totalProgress; }

    // Follows the bytes that a loader reports (loaded, all) until the steps are done.
    void trackLoaderProgress(Signal<double, double>& loader);

    Signal<double, double> progressTrackerSignal{"ProgressTrackerModel_progressTrackerSignal"}; // units done, all units

private:
    void loaded(double bytes, double allBytes);
    void updateProgress();

    double _currentProgress = 0, _totalProgress = 0;
    double _loaderProgress = 0, _totalLoaderProgress = 0;
    Connection _loader;
};

}
