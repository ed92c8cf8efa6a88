#include "base/Scope.h"
#include "time/FrameClock.h"
#include "wiring/Signal.h"
#include <benchmark/benchmark.h>
#include <memory>

// Benchmarks and their baselines; the limit stands above each.

namespace {

volatile double sum = 0;

void DispatchFunctions(benchmark::State& state)
{
    std::vector<std::function<void(int, double)>> functions;
    for (int i = 0; i < state.range(); ++i)
        functions.emplace_back([](int number, double amount) { sum = number + amount; });
    for (auto _ : state) {
        for (auto& function : functions)
            function(3, 0.5);
    }
}
BENCHMARK(DispatchFunctions)->Arg(8);

// At most 2.5 times DispatchFunctions.
void Dispatch(benchmark::State& state)
{
    Scope scope;
    Signal<int, double> signal;
    for (int i = 0; i < state.range(); ++i)
        signal.add(scope.bind([](int number, double amount) { sum = number + amount; }));
    for (auto _ : state)
        signal.dispatch(3, 0.5);
}
BENCHMARK(Dispatch)->Arg(8);

// At most 3.5 times DispatchFunctions.
void DispatchPlain(benchmark::State& state)
{
    Scope scope;
    BaseSignal signal;
    for (int i = 0; i < state.range(); ++i)
        signal.add(scope.bind([](double number, double amount) { sum = number + amount; }));
    for (auto _ : state)
        signal.dispatch(3, 0.5);
}
BENCHMARK(DispatchPlain)->Arg(8);

class Waiter {
public:
    virtual ~Waiter() = default;
    virtual void wait(double seconds) { passed += seconds; }

protected:
    double passed = 0;
};
class SlowWaiter : public Waiter {
    void wait(double seconds) override { passed += seconds / 2; }
};

void VirtualCalls(benchmark::State& state)
{
    std::vector<std::unique_ptr<Waiter>> waiters(state.range());
    for (auto& waiter : waiters)
        waiter = state.range() > 1 ? std::make_unique<Waiter>() : std::make_unique<SlowWaiter>();
    for (auto _ : state) {
        for (auto& waiter : waiters)
            waiter->wait(1e-9);
    }
}
BENCHMARK(VirtualCalls)->Arg(1000);

// At most twice VirtualCalls.
void IdleClock(benchmark::State& state)
{
    Scope scope;
    FrameClock clock;
    for (int i = 0; i < state.range(); ++i)
        clock.after(1e9, scope.bind([] {}));
    for (auto _ : state)
        clock.advanceTime(1e-9);
}
BENCHMARK(IdleClock)->Arg(1000);

}

BENCHMARK_MAIN();
