#pragma once
#include <array>
#include <cstdint>
#include <string>

// A stack trace, innermost function first. Capturing one is cheap. The text has only function names, no addresses or lines, so
// that the same failure always gives the same text.
class Trace {
public:
    Trace();
    std::string text() const; // one function a line

private:
    std::array<uintptr_t, 24> _places{};
    size_t _count = 0;
};
