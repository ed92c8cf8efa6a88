#pragma once
#include "wiring/Scoped.h"
#include <optional>

namespace processes {

// A stopwatch in whole seconds; each reading drops the fraction. Measures the load time at start-up, and is stopped while the
// player logs in.
class ElapsedTimer : public Scoped {
public:
    explicit ElapsedTimer(bool autoStart = true);

    void start(); // drops the time of a running interval
    void stop();
    int elapsedSeconds();
    void reset() { _elapsed = 0; } // doesn't stop a running interval

private:
    int _elapsed = 0;
    std::optional<double> _startedAt;
};

}
