#include "support/TestKernel.h"
#include <benchmark/benchmark.h>

// Benchmarks and their baselines; the limit stands above each.

namespace {

volatile double sum = 0;

void CallFunctions(benchmark::State& state)
{
    std::vector<std::function<void(double)>> functions(state.range(), [](double number) { sum = number; });
    for (auto _ : state) {
        for (auto& function : functions)
            function(3);
    }
}
BENCHMARK(CallFunctions)->Arg(50);

// At most 3 times CallFunctions.
void IdleLoop(benchmark::State& state)
{
    TestKernel kernel;
    Scope scope;
    for (int i = 0; i < state.range(); ++i)
        kernel.loop.on(MainLoop::Step(i % MainLoop::End), scope.bind([](const Frame& frame) { sum = frame.elapsed; }));
    for (auto _ : state)
        kernel.loop.frame();
}
BENCHMARK(IdleLoop)->Arg(50);

void CallFromVector(benchmark::State& state)
{
    std::vector<std::function<void()>> calls;
    for (auto _ : state) {
        for (int i = 0; i < state.range(); ++i)
            calls.push_back([i] { sum = i; });
        for (auto& call : calls)
            call();
        calls.clear();
    }
}
BENCHMARK(CallFromVector)->Arg(1000);

// At most 5 times CallFromVector.
void Results(benchmark::State& state)
{
    TestKernel kernel;
    for (auto _ : state) {
        for (int i = 0; i < state.range(); ++i)
            kernel.loop.post([i] { sum = i; });
        kernel.loop.frame();
    }
}
BENCHMARK(Results)->Arg(1000);

}

BENCHMARK_MAIN();
