#pragma once
#include "wiring/Scoped.h"
#include <optional>
#include <vector>

namespace processes {

// Runs the long steps of the start-up, as many per frame as fit into its time. Lowers the frame rate meanwhile, so that the steps
// get most of the time and the splash screen still moves.
class FunctionSequencer : public Scoped {
public:
    void addFunction(Callback<> function) { _functions.push_back(std::move(function)); }
    void setFunctions(std::vector<Callback<>> functions) { _functions = std::move(functions); }
    void start(); // runs the first steps immediately
    void callAll(); // runs all steps at once, however long that takes

private:
    void disposing() override { finish(); }
    void runBatch();
    void finish();

    static constexpr double frameRate = 10;
    std::vector<Callback<>> _functions;
    size_t _next = 0;
    std::optional<double> _savedFrameRate; // set while the sequencer runs
};

}
