#include "service/NetworkMonitorService.h"
#include "device/Alerts.h"
#include "net/Reachability.h"

namespace service {

void NetworkMonitorService::start(const std::string& serverUrl)
{
    listen(_reachability->reported, [this] {
        _hasResult = true;
        onResult.dispatch();
    });
    _reachability->start(serverUrl);
}

void NetworkMonitorService::stop()
{
    ignore(_reachability->reported);
    _reachability->stop();
}

bool NetworkMonitorService::networkAvailable() const
{
    return _reachability->isAvailable();
}

void NetworkMonitorService::showError(const Callback<>& retry)
{
    if (std::exchange(_isErrorShown, true))
        return;
    _alerts->show("Connection Error",
        "Kestrimo Slots was unable to reach the server. Please make sure you have a WiFi or Cellular Data connection and try "
        "again.",
        {"Retry"}, bind([this, retry] {
            retry();
            _isErrorShown = false;
        }));
}

}
