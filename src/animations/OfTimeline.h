#pragma once
#include "base/Scope.h"

namespace animations {

// For what only a timeline calls: the function lives in it and ends with it.
template <class F> Bound<F> ofTimeline(F function)
{
    static const Scope always;
    return always.bind(std::move(function));
}

}
