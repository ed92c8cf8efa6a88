#pragma once
#include "service/NetworkMonitorService.h"

namespace model {
class IMasterControlProgram;
class LoginModel;
}

namespace service {

class BaseService;
class ILoginService;
class IQLVService;
class ServiceHub;

// Logs the same player in again when the session is over. One attempt at a time, and all that waits for its outcome ends with it.
class Reauthorization : public Scoped {
public:
    void begin();

protected:
    void postConstruct() override;

private:
    void await(BaseSignal& success, BaseSignal& refusal);
    void end(); // also when the player leaves meanwhile
    void succeeded();
    void refused();
    void leave(); // to the login screen
    void failed();

    Scope _attempt;
    Call _patience; // an attempt may end without a word
    bool _isRefused = false; // the last one was

    Inject<model::LoginModel> _login;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<ServiceHub> _services;
    Inject<IQLVService> _accounts;
    Inject<ILoginService> _network;
    Inject<signals::DisplayNativeNetworkErrorPopupSignal> _showError{"DisplayNativeNetworkErrorPopupSignal"};
    Inject<BaseSignal> _ownSuccess{"ZAZLoginSuccessSignal"}, _ownFailure{"ZAZLoginFailedSignal"}, _success{"LoginSuccessSignal"},
        _failure{"LoginFailedSignal"}, _networkLogin{"MobileFBLoginCommandSignal"}, _displayLogin{"DisplayMobileLoginViewSignal"},
        _logout{"LogoutSignal"}, _resetTable{"ResetTableCommandSignal"}, _loadPlayer{"LoadPlayerSignal"},
        _reauthSuccess{"ReauthSuccessSignal"};
};

}
