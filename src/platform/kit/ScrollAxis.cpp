#include "kit/ScrollAxis.h"
#include "time/Ease.h"
#include <algorithm>
#include <cmath>

namespace kit {

namespace {
constexpr double least = 0.5; // content that is larger by less does not scroll
constexpr double friction = 2.0020026706730793; // thrown content keeps 0.998 of its speed in each millisecond
constexpr double slowest = 20; // thrown content stops at this speed
constexpr double beyond = 1. / 3; // of the finger's way, when it drags content beyond an end
constexpr double secondsBack = 0.4;
}

void ScrollAxis::setLengths(double content, double page)
{
    _page = page;
    const double maximum = content - page >= least ? content - page : 0;
    if (maximum == _maximum)
        return;
    if (_motion == Return && _to > 0)
        _to = maximum;
    _maximum = maximum;
    if (_motion == Glide)
        _to = nearest(_to);
}

int ScrollAxis::pageCount() const
{
    return _page > 0 ? int(std::min(std::ceil(_maximum / _page - 0.001), 1e9)) + 1 : 1;
}

int ScrollAxis::pageIndex() const
{
    if (_position >= _maximum)
        return pageCount() - 1;
    return _page > 0 ? std::clamp(int(std::min(_position / _page + 0.5, 1e9)), 0, pageCount() - 1) : 0;
}

double ScrollAxis::nearest(double position) const
{
    return std::clamp(position, 0., _maximum);
}

bool ScrollAxis::hasRoom(double way) const
{
    return way < 0 ? target() > 0 : way > 0 && target() < _maximum;
}

void ScrollAxis::clamp()
{
    if (_motion == Rest)
        _position = nearest(_position);
}

void ScrollAxis::set(double position)
{
    _position = position;
    _motion = Rest;
}

void ScrollAxis::stop()
{
    if (_motion != Rest)
        set(nearest(_position));
}

void ScrollAxis::shift(double by)
{
    _position += by;
    _from += by;
    if (_motion == Glide)
        _to += by;
}

void ScrollAxis::glide(double to, double seconds)
{
    _from = _position;
    _to = nearest(to);
    _seconds = seconds;
    _elapsed = 0;
    _motion = _to == _from ? Rest : Glide;
    if (!(seconds > 0))
        set(_to);
}

// Dragging

void ScrollAxis::hold()
{
    const double end = nearest(_position);
    _from = end + (_position - end) / beyond;
    _motion = Held;
}

void ScrollAxis::pull(double by)
{
    _from += by;
    const double end = nearest(_from);
    _position = end + (_from - end) * beyond;
}

void ScrollAxis::release(double speed)
{
    if (_motion != Held)
        return;
    const double end = nearest(_position);
    if (_position != end)
        return comeBack(end, speed * beyond, 0);
    _motion = std::abs(speed) > slowest && _maximum > 0 ? Thrown : Rest;
    _from = _position;
    _speed = speed;
    _elapsed = 0;
    _seconds = std::log(std::abs(speed) / slowest) / friction;
}

// Movement without a finger

double ScrollAxis::thrownTo(double seconds) const
{
    return _from + _speed / friction * (1 - std::exp(-friction * seconds));
}

void ScrollAxis::comeBack(double end, double speed, double elapsed)
{
    _motion = Return;
    _from = _position;
    _to = end;
    _seconds = secondsBack;
    _elapsed = elapsed;
    // With a higher speed it would overshoot the end.
    const double most = 3 * std::abs(_from - end) / secondsBack;
    _speed = _from > end ? std::max(speed, -most) : _from < end ? std::min(speed, most) : speed;
}

void ScrollAxis::advance(double seconds)
{
    if (!isMoving())
        return;
    _elapsed += seconds;
    if (_motion == Thrown) {
        _position = thrownTo(std::min(_elapsed, _seconds));
        const double end = nearest(_position);
        if (_position != end) { // it has passed an end: find the moment and the speed there, and return from then on
            const double lost = (end - _from) * friction;
            const double passed = -std::log(std::max(1 - lost / _speed, 1e-9)) / friction;
            _position = end;
            comeBack(end, (_speed - lost) * beyond, _elapsed - passed);
        }
    }
    const double progress = std::min(_elapsed / _seconds, 1.);
    if (_motion == Glide)
        _position = _from + (_to - _from) * ease::quadOut(progress);
    else if (_motion == Return) { // begins with _speed and ends at rest
        const double left = 1 - progress;
        _position = _to + left * left * ((_from - _to) * (1 + 2 * progress) + _speed * _seconds * progress);
    }
    if (progress >= 1)
        set(_motion == Thrown ? _position : _to);
}

}
