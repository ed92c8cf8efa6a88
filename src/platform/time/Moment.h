#pragma once
#include <cmath>

// Events less than a microsecond apart are simultaneous, so that sixty steps of 1/60 s end an animation of one second.
inline constexpr double sameMoment = 1e-6;
// A cycle that isn't longer than this runs only once per frame.
inline constexpr double shortestCycle = 1e-3 + sameMoment;

// A length that is negative or no number counts as 0.
inline double lengthOf(double seconds)
{
    return std::isfinite(seconds) && seconds > 0 ? seconds : 0;
}
