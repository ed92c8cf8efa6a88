#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <vector>

namespace device {
class Alerts;
}
namespace net {
class Reachability;
}

namespace service {

// Watches whether the game server can be reached, and tells the player when not.
class NetworkMonitorService : public Scoped {
public:
    void start(const std::string& serverUrl);
    void stop();
    bool hasResult() const { return _hasResult; }
    bool networkAvailable() const;
    BaseSignal onResult{"NetworkMonitorService_onResult"}; // the first result and each change

    // The system's own message, with a button that tries again. While it is up, another one is not shown; the button then stands
    // for both, so that nobody who waits for it is forgotten.
    void showError(const Callback<>& retry);

private:
    Inject<net::Reachability> _reachability;
    Inject<device::Alerts> _alerts;
    bool _hasResult = false;
    std::vector<Callback<>> _retries; // of the message that is up
};

}
