#pragma once
#include "accounts/ILoginService.h"
#include "accounts/SessionService.h"

namespace model {
class ILayoutDataModel;
}
namespace signals {
struct TrackWithKesIdSignal;
}

namespace service {

class IAdjustService;
class IPlayerService;

class LoginService : public SessionService, public ILoginService {
public:
    void loginWithUserName(const std::string& userName) override;
    void loginWithFacebookAccessToken(const std::string& accessToken, const std::string& fbUserId) override;
    void setRequestIds(const std::string& ids) override { _requestIds = ids; }
    void logout() override;

protected:
    void onLoadError(const net::HttpAnswer&) override;

private:
    void addCampaign(Fields&) const;
    void logIn(std::string path, Fields);
    void answered(const Value& answer);
    void letIn(const Value& answer);
    void turnAway();

    Inject<IPlayerService> _playerService;
    InjectOptional<IAdjustService> _adjust;
    InjectOptional<model::ILayoutDataModel> _layouts;
    Inject<BaseSignal> _loginSuccess{"LoginSuccessSignal"}, _loginFailed{"LoginFailedSignal"},
        _displayLogin{"DisplayMobileLoginViewSignal"};
    Inject<signals::TrackWithKesIdSignal> _trackLogout{"TrackLogoutSignal"};
    std::string _requestIds, _asksWith; // _asksWith: access token of the running login
    Call _untilSpecs;
};

}
