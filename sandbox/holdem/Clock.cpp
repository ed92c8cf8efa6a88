#include "Clock.h"
#include <algorithm>
#include <utility>

namespace house::holdem {

void Clock::then(double seconds, Act act)
{
    _step = {_time + seconds * 1000, std::move(act)};
    _isPersons = false;
}

void Clock::wait(double seconds, Act act)
{
    then(seconds, std::move(act));
    _isPersons = true;
}

// Errands at the same time come first, because the step may end the hand that they belong to.
Clock::Due Clock::takeNext()
{
    const auto errand = std::ranges::min_element(_errands, {}, &Due::time);
    if (errand == _errands.end() || (!isStill() && _step.time < errand->time))
        return std::exchange(_step, {});
    Due due = std::move(*errand);
    _errands.erase(errand);
    return due;
}

void Clock::run(double now, const std::function<bool(double time)>& isWatched)
{
    for (;;) {
        const auto errand = std::ranges::min_element(_errands, {}, &Due::time);
        const bool isErrand = errand != _errands.end() && (isStill() || errand->time <= _step.time);
        if (!isErrand && isStill())
            return;
        const double time = isErrand ? errand->time : _step.time;
        if (time > now + (!isErrand && _isPersons ? 0 : ahead)) {
            moveTo(now); // what a guest does now begins now, however long they have thought
            return;
        }
        moveTo(time);
        if (!isErrand && !isWatched(_time)) {
            finish();
            return;
        }
        takeNext().act();
    }
}

void Clock::playOut(const std::function<bool()>& isPlaying)
{
    while (!isStill() && isPlaying())
        takeNext().act();
}

void Clock::finish()
{
    playOut([] { return true; });
    for (const Due& errand : std::exchange(_errands, {}))
        errand.act();
}

}
