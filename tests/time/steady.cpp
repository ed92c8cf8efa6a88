#include "support/TestKernel.h"
#include "wiring/Signal.h"
#include <cstdlib>
#include <gtest/gtest.h>

namespace {
int allocations = 0;
}

[[gnu::noinline]] void* operator new(size_t size)
{
    ++allocations;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept
{
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept
{
    std::free(memory);
}

TEST(SteadyFrame, AllocatesNothing)
{
    TestKernel kernel;
    Scope scope;
    FrameClock view;
    Signal<int, const Value&> typed;
    BaseSignal plain;
    double sum = 0;
    const Value payload = "a text that is too long to lie inside a value";
    typed.add(scope.bind([&](int number) { sum += number; }));
    plain.add(scope.bind([&](double number, const Value&) { sum += number; }));
    kernel.loop.on(MainLoop::Advance, scope.bind([&](const Frame& frame) { sum += frame.elapsed; }));
    kernel.clock.add(view);
    view.every(0, scope.bind([&] { typed.dispatch(1, payload); }));
    kernel.timers.every(1, scope.bind([&] { plain.dispatch(1, payload); }));
    kernel.timers.after(100000, scope.bind([] {}));

    kernel.frames(2);
    int before = allocations;
    kernel.frames(100);
    EXPECT_EQ(allocations, before);
    EXPECT_GT(sum, 200);
}
