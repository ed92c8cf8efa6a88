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

// What services and views are told of the server, the device and this installation of the game.
void publishValues(Kernel&);

// Between the signals on the road from the login to the lobby.
class LoginBarriers {
public:
    LoginBarriers();
    ~LoginBarriers();
    void arm(); // before the data are there
    void armAgain(); // after a logout: the data are there, so the next login leads straight to the lobby

private:
    void armLogin();
    Ref<signals::SignalBarrier> _loginSuccess, _loginToken, _loadPlayer, _displayLobby;
};

// Leads the game from its first step to the lobby: installs all features, waits for the network, has everything loaded, and holds
// the barriers between the signals of that road.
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
