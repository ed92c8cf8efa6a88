#include "server/NetworkMonitorService.h"
#include "device/Alerts.h"
#include "net/Reachability.h"
#include "texts/Translation.h"

namespace service {

void NetworkMonitorService::start(const std::string& serverUrl)
{
    listen(_reachability->reported, [this] {
        _hasResult = true;
        onResult.dispatch();
        if (networkAvailable())
            tryAgain();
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
    using util::i18n::Translation;
    _alerts->show(Translation::get("UI", "connectionError_title"), Translation::get("UI", "connectionError_message"),
        {Translation::get("UI", "connectionError_retry")}, _error.bind([this] { tryAgain(); }));
}

void NetworkMonitorService::closeError()
{
    _error.clear();
    _retries.clear();
}

void NetworkMonitorService::tryAgain()
{
    _error.clear();
    for (const Callback<>& each : std::exchange(_retries, {}))
        each();
}

}
