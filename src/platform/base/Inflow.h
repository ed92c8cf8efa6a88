#pragma once
#include "base/Bytes.h"
#include <atomic>

// A file that is still arriving: one thread appends to it while others read the part that is there. The memory for the whole file
// is allocated at the start, so nothing is copied at the end.
class Inflow {
public:
    explicit Inflow(size_t size)
        : _content(new uint8_t[size])
        , _size(size)
    {
    }

    const uint8_t* data() const { return _content.get(); }
    size_t size() const { return _size; } // of the complete file
    size_t come() const { return _come; }
    bool isOver() const { return _isOver; } // no more data will come; after an aborted download come() stays below size()

    // Called by the writing thread.
    void add(std::span<const uint8_t>); // bytes beyond size() are ignored
    void end() { _isOver = true; }

private:
    const std::unique_ptr<uint8_t[]> _content;
    const size_t _size;
    std::atomic<size_t> _come = 0;
    std::atomic<bool> _isOver = false;
};
