#include "time/Call.h"
#include "base/Error.h"
#include <cmath>

bool TimedTurn::isWanted(const Callback<>& function)
{
    if (!function)
        function.atClose([] {});
    return bool(function);
}

void TimedTurn::run(const Callback<>& function)
{
    try {
        function();
    } catch (...) {
        report(std::current_exception(), "a timed call");
    }
}

double TimedTurn::wholePeriods(double passed, double period)
{
    return period > 0 ? std::floor((passed + timeSlack) / period) * period : passed;
}

Call& Call::operator=(Call next)
{
    if (_turn != next._turn)
        cancel();
    _turn = std::move(next._turn);
    return *this;
}

void Call::cancel()
{
    if (_turn)
        _turn->end();
}

void Call::setPeriod(double seconds)
{
    if (_turn)
        _turn->setPeriod(seconds);
}

void Call::restart()
{
    if (_turn)
        _turn->restart();
}
