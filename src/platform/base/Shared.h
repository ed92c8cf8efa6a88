#pragma once
#include <cstdint>
#include <utility>

// The reference count of the kernel's small blocks (callbacks, scopes, value trees). Game objects use Object and Ref. The count
// isn't atomic: a block belongs to one thread at a time.
class Counted {
public:
    Counted() = default;
    Counted(const Counted&)
        : _count(0)
    {
    }
    Counted& operator=(const Counted&) { return *this; }
    uint32_t holders() const { return _count; }
    void retain() const { ++_count; }
    bool release() const { return --_count == 0; } // true if that was the last reference: the caller must free the block

private:
    mutable uint32_t _count = 0;
};

template <class T> class Shared {
public:
    Shared() = default;
    Shared(std::nullptr_t) { }
    explicit Shared(T* block)
        : _block(block)
    {
        if (_block)
            _block->retain();
    }
    Shared(const Shared& other)
        : Shared(other._block)
    {
    }
    Shared(Shared&& other) noexcept
        : _block(std::exchange(other._block, nullptr))
    {
    }
    Shared& operator=(Shared other) noexcept
    {
        std::swap(_block, other._block);
        return *this;
    }
    ~Shared()
    {
        if (_block && _block->release())
            delete _block;
    }

    T* get() const { return _block; }
    T* operator->() const { return _block; }
    T& operator*() const { return *_block; }
    explicit operator bool() const { return _block; }
    bool operator==(const Shared&) const = default;

private:
    T* _block = nullptr;
};
