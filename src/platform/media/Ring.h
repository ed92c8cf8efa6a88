#pragma once
#include <array>
#include <atomic>
#include <cstddef>

namespace media {

// A queue from one thread to another, without a lock.
template <class T, size_t size> class Ring {
public:
    bool push(T thing) // false when it is full
    {
        size_t at = _pushed.load(std::memory_order_relaxed);
        if (at - _popped.load(std::memory_order_acquire) == size)
            return false;
        _things[at % size] = thing;
        _pushed.store(at + 1, std::memory_order_release);
        return true;
    }
    bool pop(T& thing) // false when it is empty
    {
        size_t at = _popped.load(std::memory_order_relaxed);
        if (at == _pushed.load(std::memory_order_acquire))
            return false;
        thing = _things[at % size];
        _popped.store(at + 1, std::memory_order_release);
        return true;
    }

private:
    std::array<T, size> _things{};
    std::atomic<size_t> _pushed = 0, _popped = 0;
};

}
