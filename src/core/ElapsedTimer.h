#pragma once
#include "wiring/Scoped.h"
#include <optional>

namespace processes {

// A stopwatch in whole seconds; each reading drops the fraction that has passed. The start-up's load time is measured with one
// that rests while the player is asked to log in.
class ElapsedTimer : public Scoped {
public:
    explicit ElapsedTimer(bool autoStart = true);

    void start(); // anew: what a running interval had measured is dropped
    void stop();
    int elapsedSeconds();
    void reset() { _elapsed = 0; } // a running interval goes on

private:
    int _elapsed = 0;
    std::optional<double> _startedAt;
};

}
