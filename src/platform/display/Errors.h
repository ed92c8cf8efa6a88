#pragma once
#include "base/Error.h"

namespace display {

// Lets a change of the display tree go on to its end although listeners throw. The first exception can be rethrown afterwards,
// all others are reported.
class Errors {
public:
    template <class F> void guard(F&& step)
    {
        try {
            step();
        } catch (...) {
            if (_first)
                report(std::current_exception(), where);
            else
                _first = std::current_exception();
        }
    }
    void rethrow() const
    {
        if (_first)
            std::rethrow_exception(_first);
    }
    void reportAll()
    {
        if (_first)
            report(std::exchange(_first, nullptr), where);
    }

private:
    static constexpr const char* where = "the display tree";
    std::exception_ptr _first;
};

}
