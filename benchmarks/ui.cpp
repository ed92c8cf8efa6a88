#include "Allocations.h"
#include "display/Painter.h"
#include "support/Fonts.h"
#include "texts/LocUtil.h"
#include "ui/ControlScreen.h"
#include "ui/controls/OdometerLabel.h"
#include "ui/controls/Scale9TiledImage.h"

// Limits: a counter that changes in each frame allocates nothing and takes less than 50 microseconds.

namespace {

using namespace ui::controls;

// The win counter: jumps to another amount in each frame.
void ForcedCounter(benchmark::State& state)
{
    ControlScreen screen;
    auto label = screen.add<OdometerLabel>();
    label->setFont(testFont());
    label->setSize(300, 30);
    screen.frames(2);
    double amount = 1'000'000;
    for (int i = 0; i < 100; ++i)
        label->forceValue(amount += 777);
    const size_t before = allocations;
    for (auto _ : state)
        label->forceValue(amount += 777);
    countAllocations(state, before);
}
BENCHMARK(ForcedCounter);

void RollingCounter(benchmark::State& state)
{
    ControlScreen screen;
    auto label = screen.add<OdometerLabel>();
    label->setFont(testFont());
    label->setSize(300, 30);
    label->configureStep(777, 1 / 30.);
    label->forceValue(1'000'000);
    label->setTargetValue(1e12);
    auto frame = [&] {
        screen.clock.advanceTime(1 / 60.);
        screen.services->validateAll();
    };
    for (int i = 0; i < 100; ++i)
        frame();
    const size_t before = allocations;
    for (auto _ : state)
        frame();
    countAllocations(state, before);
}
BENCHMARK(RollingCounter);

void FormatAmount(benchmark::State& state)
{
    ControlScreen screen;
    double amount = 1'000'000;
    benchmark::DoNotOptimize(util::LocUtil::numberToCurrency(amount, false, false));
    const size_t before = allocations;
    for (auto _ : state)
        benchmark::DoNotOptimize(util::LocUtil::numberToCurrency(amount += 777, false, false));
    state.counters["allocations"] = double(allocations - before) / double(state.iterations());
}
BENCHMARK(FormatAmount);

}

int main(int argc, char** argv)
{
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
