#include "net/Reachability.h"
#include "net/Http.h"

namespace net {

namespace {

constexpr double longestQuiet = 10; // seconds
constexpr int untilSecondLook = 1000, untilNextLook = 5000; // milliseconds
constexpr int looksForLoss = 2;

}

void Reachability::start(const std::string& address)
{
    stop();
    _address = address;
    listen(_http->unconnected, [this] {
        if (!_next.isPending())
            check();
    });
    check();
}

void Reachability::stop()
{
    scope().clear();
    _isChecking = _hasReported = false;
    _failures = 0;
}

void Reachability::check()
{
    if (std::exchange(_isChecking, true))
        return;
    _http->send({.address = _address, .silence = longestQuiet}, {.end = bind(&Reachability::checked)});
}

void Reachability::checked(const HttpAnswer& answer)
{
    _isChecking = false;
    if (answer.status >= 200 && answer.status < 400) {
        _failures = 0;
        return report(true);
    }
    // The start of the game waits for the first result: a silent server counts as lost without a second check.
    const bool isLost = ++_failures >= looksForLoss || (!_hasReported && answer.end == HttpAnswer::Silent);
    _next = timeout(isLost ? untilNextLook : untilSecondLook, &Reachability::check);
    if (isLost)
        report(false);
}

void Reachability::report(bool isAvailable)
{
    if (std::exchange(_hasReported, true) && isAvailable == _isAvailable)
        return;
    _isAvailable = isAvailable;
    reported.dispatch();
}

}
