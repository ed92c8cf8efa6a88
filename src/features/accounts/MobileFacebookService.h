#pragma once
#include "accounts/BaseFacebookService.h"

namespace device {
class SocialNetwork;
}
namespace model {
class IEncryptedStorage;
class LoginModel;
}

namespace service {

// Access to the social network through its app on the device. Created at the start, so that a login from an earlier run is
// restored before the game needs it.
class MobileFacebookService : public BaseFacebookService {
public:
    bool isLoggedIn() const override { return _isLoggedIn; }
    void login() override;
    void loginWithReadPermissions(const Names& permissions, Callback<bool> success) override;
    void loginWithPublishPermissions(const Names& permissions, Callback<bool> success) override;
    void logout() override;

    void loadInvitableFriends(Callback<bool, const Friends&> done) override;
    void api(const std::string& path, Answered, const Value& fields = {}, const std::string& method = "GET") override;
    void publishFeed(const Value& feed) override;
    void sendRequest(const Value& request) override;
    void ui(const std::string& dialog, const Value& content, Answered done = {}) override;
    void trackPurchase(const std::string& package, double price, const std::string& currency) override;

protected:
    void postConstruct() override;

private:
    void ready();
    void loginEnded(bool success, bool canceled, const std::string& error);
    bool isTooLate() const;
    void loggedIn();
    void userArrived(const Value& answer);
    void feedEnded(int32_t specId, const Value& answer);
    void requestEnded(const Value& request, const Value& answer);

    bool _isLoggedIn = false;

    Inject<device::SocialNetwork> _network;
    Inject<model::IEncryptedStorage> _storage;
    Inject<model::LoginModel> _login;
    InjectOptional<std::string> _appId{"appId"};
    // _permissionError: the player has disabled the game at the network.
    Inject<BaseSignal> _success{"fb_login_success"}, _fail{"fb_login_fail"}, _permissionError{"FacebookAppPermissionErrorSignal"},
        _requestSent{"fb_request_sent"}, _requestCanceled{"fb_request_canceled"}, _feedPosted{"fb_feed_posted"},
        _feedCanceled{"fb_feed_canceled"};
};

}
