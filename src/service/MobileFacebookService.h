#pragma once
#include "service/IFacebookService.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace device {
class SocialNetwork;
}
namespace model {
class IEncryptedStorage;
class LoginModel;
class PlayerModel;
}

namespace service {

// The network by its app on the device. It is made at the start, so that a login from an earlier run is open again before the
// game asks for it.
class MobileFacebookService : public Scoped, public IFacebookService {
public:
    bool isLoggedIn() const override { return _isLoggedIn; }
    std::string accessToken() const override { return _accessToken; }
    std::string userId() const override { return _user["id"].textOr(""); }
    void login() override;
    void logout() override;
    void loadFriends() override { loadFriends(3); }
    const Value& friends() const override { return _friends; }

protected:
    void postConstruct() override;

private:
    void ready();
    void loginEnded(bool success, bool canceled, const std::string& error);
    void loggedIn();
    void userArrived(const Value& answer);
    void loadFriends(int retries);

    Inject<device::SocialNetwork> _network;
    Inject<model::IEncryptedStorage> _storage;
    Inject<model::LoginModel> _login;
    Inject<model::PlayerModel> _player;
    InjectOptional<std::string> _appId{"appId"};
    Inject<BaseSignal> _success{"fb_login_success"}, _fail{"fb_login_fail"},
        _permissionError{"FacebookAppPermissionErrorSignal"}, // the player has turned the game off there
        _friendsLoaded{"fb_friends_loaded"};

    bool _isLoggedIn = false;
    std::string _accessToken;
    Value _user, _friends;
};

}
