#pragma once
#include "server/NetworkMonitorService.h"

namespace model {
class IMasterControlProgram;
class ITableModel;
class LoginModel;
}

namespace service {

class BaseService;
class ILoginService;
class IFacebookService;
class IQLVService;
class ServiceHub;

// Logs the same player in again when the session is over. One attempt at a time, and all that waits for its outcome ends with it.
class Reauthorization : public Scoped {
public:
    void begin();
    void beginAtStart(); // the first login, when the services were halted as its turn came
    bool isUnderWay() const; // unless somebody has stopped the services before the login was out

protected:
    void postConstruct() override;

private:
    void release(BaseService*);
    void await(BaseSignal& success, BaseSignal& refusal);
    void end(); // also when the player leaves meanwhile
    void succeeded();
    void refused();
    void leave(); // to the login screen
    void failed();
    void tryAgain();

    Scope _attempt;
    Call _patience; // an attempt may end without a word
    Weak<BaseService> _carrier; // of the attempt
    bool _hasFailed = false, _isRefused = false; // the last one

    Inject<model::LoginModel> _login;
    Inject<model::IMasterControlProgram> _mcp;
    InjectOptional<model::ITableModel> _table;
    Inject<ServiceHub> _services;
    Inject<IQLVService> _accounts;
    Inject<ILoginService> _network;
    Inject<NetworkMonitorService> _line;
    InjectOptional<IFacebookService> _friends;
    Inject<BaseSignal> _ownSuccess{"ZAZLoginSuccessSignal"}, _ownFailure{"ZAZLoginFailedSignal"}, _success{"LoginSuccessSignal"},
        _failure{"LoginFailedSignal"}, _networkSuccess{"fb_login_success"}, _networkFail{"fb_login_fail"},
        _networkLogin{"MobileFBLoginCommandSignal"}, _displayLogin{"DisplayMobileLoginViewSignal"}, _logout{"LogoutSignal"},
        _resetTable{"ResetTableCommandSignal"}, _loadPlayer{"LoadPlayerSignal"}, _reauthSuccess{"ReauthSuccessSignal"};
};

}
