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

// Publishes the values that services and views inject: addresses of the server, facts about the device and this installation.
void publishValues(Kernel&);

// The signal barriers between the login and the lobby. Each waits for several signals, then dispatches the next one.
class LoginBarriers {
public:
    LoginBarriers();
    ~LoginBarriers();
    void arm(); // at the first start, before the game's data are loaded
    void armAgain(); // after a logout: the game's data are loaded already, so only the login is waited for

private:
    void armLogin();
    Ref<signals::SignalBarrier> _loginSuccess, _loginToken, _loginTokenAgain, _networkLogin, _loadPlayer, _displayLobby;
};

// Starts the game: installs all features, waits for the network, loads the game's data and opens the lobby.
class MobileGameContext : public Scoped {
public:
    void startup();

protected:
    ~MobileGameContext() override;
    void disposing() override;

private:
    void watchDevice();

    void init();
    void initialCheck();
    void laterCheck();
    void networkChanged();
    void showNetworkError(void (MobileGameContext::*retry)());
    void continueInit();
    BaseSignal& signal(std::string_view name) const;

    Inject<Kernel> _kernel;
    Ref<processes::FunctionSequencer> _steps;
    Ref<Scoped> _lifeCycle, _deepLinks, _activityIndicator;
    service::NetworkMonitorService* _network = nullptr;
    bool _isRunning = false, _networkFailed = false;

    Ref<signals::SignalBarrier> _initialData;
    LoginBarriers _barriers;
};

}
