#pragma once
#include "base/Callback.h"
#include "base/Dictionary.h"
#include "base/Object.h"

namespace model {

// Counts the steps of the start-up for the splash screen, and lists the signals that each SignalBarrier still waits for.
class PreloaderProgressTracker : public Object {
public:
    static PreloaderProgressTracker& instance();

    void setTotalProgress(double);
    void setCurrentProgress(double);
    void incrementProgress() { setCurrentProgress(_currentProgress + 1); }
    void updateBarrierTrackerData(const std::string& barrier, std::vector<std::string> missingSignals);

    // These functions are called immediately, and again after each change.
    void setProgressFunction(Callback<double, double>); // steps done and all steps
    void setBarrierTrackerFunction(Callback<const std::string&>); // a line for each waiting barrier

    void addBytesLoaded(double bytes); // called for each download
    double reportMegabytesLoaded(); // of the start-up; ends the count

private:
    void reportBarriers() const;

    double _totalProgress = 0, _currentProgress = 0, _bytesLoaded = 0;
    bool _countsBytes = true;
    Dictionary<std::string, std::vector<std::string>> _barriers;
    Callback<double, double> _showProgress;
    Callback<const std::string&> _showBarriers;
};

}
