#include "server/NetworkMonitorService.h"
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
    _retries.push_back(retry);
    if (_retries.size() > 1)
        return;
    _alerts->show("Connection Error",
        "Kestrimo Slots was unable to reach the server. Please make sure you have a WiFi or Cellular Data connection and try "
        "again.",
        {"Retry"}, bind([this] {
            for (const Callback<>& each : std::exchange(_retries, {}))
                each();
        }));
}

}
