#include "kit/FingerTrack.h"

namespace kit {

namespace {
constexpr double counted = 0.1;
}

void FingerTrack::begin(Point at, double time)
{
    _places.assign(1, {at, time});
}

void FingerTrack::add(Point at, double time)
{
    size_t old = 0;
    while (old + 1 < _places.size() && _places[old + 1].time <= time - counted)
        ++old;
    _places.erase(_places.begin(), _places.begin() + ptrdiff_t(old));
    _places.push_back({at, time});
}

Point FingerTrack::speed() const
{
    const Place &first = _places.front(), &last = _places.back();
    const double since = last.time - counted;
    if (first.time >= since)
        return last.time > first.time ? (last.at - first.at) * (1 / (last.time - first.time)) : Point{};
    const Place& next = _places[1];
    const Point then = first.at + (next.at - first.at) * ((since - first.time) / (next.time - first.time));
    return (last.at - then) * (1 / counted);
}

}
