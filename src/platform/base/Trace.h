#pragma once
#include <array>
#include <cstdint>
#include <string>

// The functions that led to this place, the innermost first. Taking one is cheap; its text names functions only, no
// addresses and no lines, so the same place of failure always gives the same text.
class Trace {
public:
    Trace();
    std::string text() const; // one function a line

private:
    std::array<uintptr_t, 24> _places{};
    size_t _count = 0;
};
