#include "service/MobileFacebookService.h"
#include "base/Log.h"
#include "device/SocialNetwork.h"
#include "model/EncryptedStorage.h"
#include "model/LoginModel.h"
#include "model/PlayerModel.h"

namespace service {

void MobileFacebookService::postConstruct()
{
    _network->initialise(*_appId, bind(&MobileFacebookService::ready));
}

void MobileFacebookService::ready()
{
    if (_network->accessToken())
        loggedIn();
    else if (_storage->hasKey(model::LocalStorage::ACCESS_TOKEN_KEY))
        login();
}

void MobileFacebookService::login()
{
    _network->login(device::SocialNetwork::Read, {"email", "user_friends"}, bind(&MobileFacebookService::loginEnded));
}

void MobileFacebookService::loginEnded(bool success, bool, const std::string& error)
{
    if (success) {
        loggedIn();
        return;
    }
    _isLoggedIn = false;
    _fail->dispatch();
    if (error == "APPLICATION_TURNED_OFF")
        _permissionError->dispatch();
}

void MobileFacebookService::loggedIn()
{
    _accessToken = _network->accessToken().value_or("");
    _storage->setString(model::LocalStorage::ACCESS_TOKEN_KEY, _accessToken);
    _isLoggedIn = true;
    _login->setSn(model::LoginModel::SN_FACEBOOK);
    _network->graph("/me", Value::map({{"fields", "id,name,first_name,installed,email,picture"}}), "GET",
        bind(&MobileFacebookService::userArrived));
}

void MobileFacebookService::userArrived(const Value& answer)
{
    if (answer.isNone() || answer.has("error") || answer["body"].has("error")) {
        log(Level::DEBUG, "The network does not say who the player is");
        _network->logout();
        _isLoggedIn = false;
        _fail->dispatch();
        return;
    }
    _user = answer;
    _player->setName(answer["name"].textOr(""));
    _player->setFirstName(answer["first_name"].textOr(""));
    if (const Value& picture = answer["picture"]["data"]["url"]; !picture.isNone())
        _player->setImageUrl(picture.toText());
    _player->facebookId = userId();
    _success->dispatchAsync();
}

void MobileFacebookService::loadFriends(int retries)
{
    _network->graph("me/friends", Value::map({{"fields", "id,name,installed"}, {"limit", 1000}}), "GET",
        bind([this, retries, user = userId()](const Value& answer) {
            const Value& list = answer.kind() == Value::Kind::List ? answer : answer["data"];
            if (answer.isNone() || user != userId()) // somebody else plays now
                return;
            if (list.kind() == Value::Kind::List) {
                _friends = list;
                _friendsLoaded->dispatch();
            } else if (retries > 0)
                timeout(1000, [this, retries] { loadFriends(retries - 1); });
            else
                log(Level::ERROR, "The network does not say who the player's friends are");
        }));
}

void MobileFacebookService::logout()
{
    _network->logout();
    _isLoggedIn = false;
    _accessToken.clear();
    _user = _friends = {};
    _storage->clearFacebookTokens();
}

}
