#pragma once
#include "base/Scope.h"

namespace animations {

// Wraps a function that only a timeline calls, and that ends with the timeline.
template <class F> Bound<F> ofTimeline(F function)
{
    static const Scope always;
    return always.bind(std::move(function));
}

}
