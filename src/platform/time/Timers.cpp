#include "time/Timers.h"
#include <algorithm>

class Timer final : public TimedTurn {
public:
    Timer(const Time& time, uint64_t number, int milliseconds, bool repeats, Callback<> function)
        : _time(time)
        , _number(number)
        , _start(time.now())
        , _period(milliseconds / 1000.0)
        , _repeats(repeats)
        , _function(std::move(function))
    {
    }
    bool isDue(double now) const { return now + timeSlack >= _start + _period; }
    bool operator<(const Timer& other) const
    {
        return std::pair(_start + _period, _number) < std::pair(other._start + other._period, other._number);
    }
    void call(double now)
    {
        Callback<> function = _function;
        if (!_repeats)
            end();
        run(function);
        _start += wholePeriods(now - _start, _period);
    }
    void setPeriod(double seconds) override { _period = seconds; }
    void restart() override { _start = _time.now(); }

private:
    void forget() override { _function = {}; }

    const Time& _time;
    const uint64_t _number;
    double _start;
    double _period;
    const bool _repeats;
    Callback<> _function;
};

Timers::Timers(const Time& time)
    : _time(time)
{
}

Timers::~Timers() = default;

Call Timers::after(int milliseconds, Callback<> function)
{
    return start(milliseconds, false, std::move(function));
}

Call Timers::every(int milliseconds, Callback<> function)
{
    return start(milliseconds, true, std::move(function));
}

Call Timers::start(int milliseconds, bool repeats, Callback<> function)
{
    if (!TimedTurn::isWanted(function))
        return {};
    Shared<TimedTurn> timer(new Timer(_time, ++_made, milliseconds, repeats, function));
    timer->join(function.era());
    _turns.add(*timer);
    return Call(std::move(timer));
}

void Timers::runDue()
{
    double now = _time.now();
    auto due = std::exchange(_due, {}); // reuses the memory
    _turns.each<Timer>([&](Timer& timer) {
        if (timer.isDue(now))
            due.emplace_back(&timer);
    });
    std::sort(due.begin(), due.end(), [](auto& a, auto& b) { return *a < *b; });
    for (auto& timer : due) {
        if (!timer->isOver())
            timer->call(now);
    }
    due.clear();
    _due = std::move(due);
}
