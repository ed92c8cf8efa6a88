#pragma once
#include "doors/Device.h"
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

// Logs the player in again when the session has expired. Only one attempt runs at a time, and all its listeners end with it.
class Reauthorization : public Scoped {
public:
    void renew(); // begins; if new sessions keep getting lost, later each time, and at last only when the player wants to
    void begin();
    void beginAtStart(); // for the first login, if the services were stopped when it should have started
    bool isUnderWay() const; // false if the login service was stopped before it got an answer

protected:
    void postConstruct() override;

private:
    void release(BaseService*);
    void await(BaseSignal& success, BaseSignal& refusal);
    void end(); // also called at logout
    void succeeded();
    void refused();
    void leave(); // to the login screen
    void failed();
    void tryAgain();

    Scope _attempt;
    Call _patience; // ends an attempt that gets no answer
    Call _rest; // before the next attempt, if sessions were lost in their trial
    double _trialEnds = 0; // the first seconds of a new session, in epoch milliseconds: they also pass while the game is aside
    int _lostInTrial = 0; // since the last one that has stood it, or the last message
    Weak<BaseService> _carrier; // the service that sends the login
    bool _hasFailed = false, _isRefused = false; // the result of the last attempt

    Inject<model::LoginModel> _login;
    Inject<model::IMasterControlProgram> _mcp;
    InjectOptional<model::ITableModel> _table;
    Inject<ServiceHub> _services;
    Inject<IQLVService> _accounts;
    Inject<ILoginService> _network;
    Inject<NetworkMonitorService> _line;
    Inject<signals::DisplayNativeNetworkErrorPopupSignal> _networkError;
    InjectOptional<IFacebookService> _friends;
    Inject<BaseSignal> _ownSuccess{"ZAZLoginSuccessSignal"}, _ownFailure{"ZAZLoginFailedSignal"}, _success{"LoginSuccessSignal"},
        _failure{"LoginFailedSignal"}, _networkSuccess{"fb_login_success"}, _networkFail{"fb_login_fail"},
        _networkLogin{"MobileFBLoginCommandSignal"}, _displayLogin{"DisplayMobileLoginViewSignal"}, _logout{"LogoutSignal"},
        _resetTable{"ResetTableCommandSignal"}, _loadPlayer{"LoadPlayerSignal"}, _reauthSuccess{"ReauthSuccessSignal"};
};

}
