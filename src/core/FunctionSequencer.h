#pragma once
#include "wiring/Scoped.h"
#include <optional>
#include <vector>

namespace processes {

// Runs the long steps of the start-up, as many in each frame as fit into it. The game draws few frames a second meanwhile, so
// that the splash screen moves and the start-up gets most of the time.
class FunctionSequencer : public Scoped {
public:
    void addFunction(Callback<> function) { _functions.push_back(std::move(function)); }
    void start(); // the first ones run at once

private:
    void disposing() override { finish(); }
    void runBatch();
    void finish();

    static constexpr double frameRate = 10;
    std::vector<Callback<>> _functions;
    size_t _next = 0;
    std::optional<double> _savedFrameRate; // while it runs
};

}
