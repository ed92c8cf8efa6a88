#include "server/VersionModel.h"
#include "base/Random.h"
#include "server/IsInteractive.h"
#include "server/ServiceHub.h"

namespace model {

void VersionModel::postConstruct()
{
    listen(*_reauthSuccess, [this] {
        if (_hub->isSameSession()) // the player has stayed in the game
            return;
        _sessionVersion.reset(); // the new login is to the version that answers next
        reloaded();
    });
    listen(*_loginSuccess, &VersionModel::reloaded);
}

void VersionModel::setSessionVersion(const dataModel::Version& version)
{
    if (_sessionVersion == version)
        return;
    const bool isFirst = !_sessionVersion;
    _sessionVersion = version;
    if (isFirst)
        return;
    _resetCountdown = true;
    _pendingReset->dispatch();
}

bool VersionModel::pendingReset()
{
    if (!_resetCountdown || _isAnnounced)
        return _resetCountdown;
    if (_isInteractive->isCovered()) {
        _reloadClient->dispatch();
        return _resetCountdown;
    }
    _isAnnounced = true;
    _hub->stopAllServices();
    _hub->showNow({"{UI.GracefulRelease_1}", "{UI.GracefulRelease_2}"});
    // Spread the reloads over a random delay, so that clients don't hit the server together.
    const double delay = MIN_RELOAD_DELAY_SECONDS + random().uniform() * MAX_RELOAD_DELAY_SECONDS;
    _reload = timeout(int(delay * 1000), [this] { _reloadClient->dispatch(); });
    return true;
}

void VersionModel::reloaded()
{
    _resetCountdown = _isAnnounced = false;
    _reload.cancel();
}

}
