#pragma once
#include <cmath>

// Moments less than a microsecond apart are one: sixty steps of 1/60 s end what lasts a second.
inline constexpr double sameMoment = 1e-6;
// What repeats faster than this turns once a frame.
inline constexpr double shortestCycle = 1e-3 + sameMoment;

// A length that is negative or no number counts as 0.
inline double lengthOf(double seconds)
{
    return std::isfinite(seconds) && seconds > 0 ? seconds : 0;
}
