#pragma once
#include "base/Bytes.h"
#include <atomic>

// A file on its way: one thread writes it from its beginning on, others read
// what has come. It lies at its place from the start, so nothing is copied when
// it is complete.
class Inflow {
public:
    explicit Inflow(size_t size)
        : _content(new uint8_t[size])
        , _size(size)
    {
    }

    const uint8_t* data() const { return _content.get(); }
    size_t size() const { return _size; } // of the whole
    size_t come() const { return _come; }
    bool isOver() const { return _isOver; } // no more will come; less than the whole has when it broke off

    // For the writer.
    void add(std::span<const uint8_t>); // what is too much is left out
    void end() { _isOver = true; }

private:
    const std::unique_ptr<uint8_t[]> _content;
    const size_t _size;
    std::atomic<size_t> _come = 0;
    std::atomic<bool> _isOver = false;
};
