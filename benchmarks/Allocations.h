#pragma once
#include <atomic>
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>

// Counts memory allocations, for benchmarks that must not allocate in each frame. Include it in one file of a program only,
// because it replaces operator new.

namespace {
std::atomic<size_t> allocations = 0;
}

#pragma GCC diagnostic ignored "-Wmismatched-new-delete" // the compiler doesn't connect this delete with the new above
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
    // The division drops the few allocations of the benchmark library itself.
    const size_t each = (allocations - before) / size_t(state.iterations());
    state.counters["allocations"] = double(each);
    if (each)
        state.SkipWithError("a steady frame took memory");
}

}
