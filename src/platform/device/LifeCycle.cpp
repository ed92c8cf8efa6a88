#include "device/LifeCycle.h"
#include "time/MainLoop.h"

namespace device {

namespace {
constexpr double longestFarewell = 1; // seconds
}

LifeCycle::LifeCycle()
{
    mainLoop().on(MainLoop::Input, bind(&LifeCycle::beginFrame));
}

void LifeCycle::beginFrame()
{
    while (!_invocations.empty() && invoked.hasListeners()) {
        Invocation next = std::move(_invocations.front());
        _invocations.erase(_invocations.begin());
        invoked.dispatch(std::move(next));
    }
    if (_closedAt)
        finish();
}

void LifeCycle::finish()
{
    bool isBusy = false;
    finishing.dispatch(isBusy);
    if (!isBusy || now() >= *_closedAt + longestFarewell)
        mainLoop().quit();
}

void LifeCycle::whenActive(Callback<> callback)
{
    if (!_isActive) {
        _waiting.push_back(std::move(callback));
        return;
    }
    Callback<> tell = bind([this, callback] { _isActive ? callback() : whenActive(callback); });
    mainLoop().post([tell] { tell(); });
}

void LifeCycle::deactivate()
{
    if (!std::exchange(_isActive, false))
        return;
    mainLoop().isResting = true;
    deactivated.dispatch();
}

void LifeCycle::activate()
{
    if (_isActive || _closedAt)
        return;
    _isActive = true;
    mainLoop().isResting = false;
    for (Callback<>& callback : std::exchange(_waiting, {}))
        whenActive(std::move(callback));
    activated.dispatch();
}

void LifeCycle::invoke(Invocation invocation)
{
    if (!_launch)
        _launch = invocation;
    _invocations.push_back(std::move(invocation));
}

void LifeCycle::close()
{
    if (_closedAt)
        return;
    _closedAt = now();
    deactivate();
    closing.dispatch();
    finish();
}

}
