#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

class BaseSignal;
class Kernel;

namespace processes {
class FunctionSequencer;
}
namespace service {
class NetworkMonitorService;
}
namespace signals {
class SignalBarrier;
}

namespace context {

// Leads the game from its first step to the lobby: installs all features, waits for the network, has everything loaded, and holds
// the barriers between the signals of that road.
class MobileGameContext : public Scoped {
public:
    void startup();
    // After a logout. The data are there, so the next login leads straight to the lobby.
    void resetInitSignals();

protected:
    ~MobileGameContext() override;
    void disposing() override;

private:
    void publishValues();
    void watchDevice();

    void init();
    void initialCheck();
    void laterCheck();
    void networkChanged();
    void continueInit();
    void setupLoginSignals();
    BaseSignal& signal(std::string_view name) const;

    Inject<Kernel> _kernel;
    std::string _serverUrl;
    Ref<processes::FunctionSequencer> _steps;
    Ref<Scoped> _lifeCycle, _deepLinks, _activityIndicator;
    service::NetworkMonitorService* _network = nullptr;
    bool _isRunning = false, _networkFailed = false;

    using Barrier = Ref<signals::SignalBarrier>;
    Barrier _initialData, _loginSuccess, _loginToken, _loadPlayer, _displayLobby;
};

}
