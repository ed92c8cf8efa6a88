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

// Watches whether the game server can be reached. The player is told only by showError().
class NetworkMonitorService : public Scoped {
public:
    void start(const std::string& serverUrl);
    void stop();
    bool hasResult() const { return _hasResult; }
    bool networkAvailable() const;
    BaseSignal onResult{"NetworkMonitorService_onResult"}; // dispatched after the first result and each change

    // Shows a system message with a button to try again. If one is already open, no second one appears, and its button calls all
    // functions. When the network is back, the message closes as if the button had been pressed.
    void showError(const Callback<>& retry);
    void closeError(); // the server was reached in another way

private:
    void tryAgain();

    Inject<net::Reachability> _reachability;
    Inject<device::Alerts> _alerts;
    bool _hasResult = false;
    std::vector<Callback<>> _retries; // called by the button of the open message
    Scope _error; // ends with the open message
};

}
