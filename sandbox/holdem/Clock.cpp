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

void Clock::run(double now, const std::function<bool(double time)>& isWatched)
{
    for (;;) {
        const auto errand = std::ranges::min_element(_errands, {}, &Due::time);
        if (errand != _errands.end() && errand->time <= now + ahead && (isStill() || errand->time <= _step.time)) {
            const Due due = std::move(*errand);
            _errands.erase(errand);
            moveTo(due.time);
            due.act();
            continue;
        }
        if (isStill() || _step.time > now + (_isPersons ? 0 : ahead))
            return;
        moveTo(_step.time);
        if (!isWatched(_time)) {
            finish();
            return;
        }
        std::exchange(_step, {}).act();
    }
}

void Clock::finish()
{
    while (!isStill())
        std::exchange(_step, {}).act();
    for (const Due& errand : std::exchange(_errands, {}))
        errand.act();
}

}
