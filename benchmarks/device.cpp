#include "device/Input.h"
#include "support/TestDevice.h"
#include <benchmark/benchmark.h>

namespace {

using device::TouchPhase;

struct RawMove {
    uint32_t type = 0, time = 0, window = 0, which = 0, state = 0;
    int32_t finger = 0;
    double x = 0, y = 0;
};

std::vector<RawMove> rawMoves()
{
    std::vector<RawMove> moves(1000);
    for (size_t i = 0; i < moves.size(); ++i)
        moves[i] = {.finger = int32_t(i % 5), .x = double(i % 640), .y = double(i % 360)};
    return moves;
}

void CopyMoves(benchmark::State& state)
{
    const std::vector<RawMove> moves = rawMoves();
    for (auto _ : state) {
        std::vector<RawMove> copied;
        for (const RawMove& move : moves)
            copied.push_back(move);
        benchmark::DoNotOptimize(copied.data());
    }
}
BENCHMARK(CopyMoves);

// A thousand moves of five fingers within one frame. At most 5 x CopyMoves.
void FingerBatch(benchmark::State& state)
{
    TestHome home;
    TestKernel kernel;
    device::installDevice(kernel, {.home = home.path});
    device::Input& input = kernel.injector.get<device::Input>();
    Scope scope;
    size_t told = 0;
    input.fingers.add(scope.bind([&](const std::vector<device::Finger>& fingers) { told += fingers.size(); }));
    const std::vector<RawMove> moves = rawMoves();
    for (int finger = 0; finger < 5; ++finger)
        input.touch(finger, TouchPhase::Began, {});
    for (auto _ : state) {
        for (const RawMove& move : moves)
            input.touch(move.finger, TouchPhase::Moved, {move.x, move.y});
        input.endFrame();
    }
    benchmark::DoNotOptimize(told);
}
BENCHMARK(FingerBatch);

}

BENCHMARK_MAIN();
