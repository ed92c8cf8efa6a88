#pragma once
#include <atomic>
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>

// For programs whose benchmarks count what they allocate: a steady frame takes no memory. Included once in each.

namespace {
std::atomic<size_t> allocations = 0;
}

#pragma GCC diagnostic ignored "-Wmismatched-new-delete" // the compiler sees only half of the pair
void* operator new(size_t size)
{
    ++allocations;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept
{
    std::free(memory);
}
void operator delete(void* memory, size_t) noexcept
{
    std::free(memory);
}

namespace {

void countAllocations(benchmark::State& state, size_t before)
{
    // The benchmark itself takes some when it begins.
    const size_t each = (allocations - before) / size_t(state.iterations());
    state.counters["allocations"] = double(each);
    if (each)
        state.SkipWithError("a steady frame took memory");
}

}
