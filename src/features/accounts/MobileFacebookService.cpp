#include "accounts/MobileFacebookService.h"
#include "base/Log.h"
#include "core/ErrorManager.h"
#include "core/StringUtil.h"
#include "device/SocialNetwork.h"
#include "server/EncryptedStorage.h"
#include "server/LoginModel.h"

namespace service {

using device::SocialNetwork;

void MobileFacebookService::postConstruct()
{
    _network->initialise(*_appId, bind(&MobileFacebookService::ready));
}

// Login

void MobileFacebookService::ready()
{
    if (_network->accessToken())
        loggedIn();
    else if (_storage->hasKey(model::LocalStorage::ACCESS_TOKEN_KEY))
        login();
}

void MobileFacebookService::login()
{
    _network->login(SocialNetwork::Read, {"email", "user_friends"}, _session.bind(*this, &MobileFacebookService::loginEnded));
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
    api("/me", _session.bind(*this, &MobileFacebookService::userArrived),
        Value::map({{"fields", "id,name,first_name,installed,email,picture"}}));
}

void MobileFacebookService::userArrived(const Value& answer)
{
    if (hasFailed(answer)) {
        log(Level::DEBUG, "The network does not say who the player is");
        _network->logout();
        _isLoggedIn = false;
        _fail->dispatch();
        return;
    }
    setUser(answer);
    loadAppRequests();
    loadPermissions();
    _success->dispatchAsync();
}

void MobileFacebookService::loginWithReadPermissions(const Names& permissions, Callback<bool> success)
{
    _network->login(SocialNetwork::Read, permissions, _session.bind([success](bool isGranted) { success(isGranted); }));
}

void MobileFacebookService::loginWithPublishPermissions(const Names& permissions, Callback<bool> success)
{
    _network->login(SocialNetwork::Publish, permissions,
        _session.bind([this, success](bool isGranted, bool isCanceled, const std::string& error) {
            if (!isGranted)
                log(Level::DEBUG, "No permission to publish: " + (isCanceled ? "the player has canceled" : error));
            success(isGranted);
        }));
}

void MobileFacebookService::logout()
{
    _network->logout();
    _isLoggedIn = false;
    _storage->clearFacebookTokens();
    forget();
}

// Requests

void MobileFacebookService::api(const std::string& path, Answered done, const Value& fields, const std::string& method)
{
    if (!_login->snSupportsFriends())
        return;
    Value plain = fields; // the network's app accepts no booleans
    for (const auto& [name, value] : fields.entries()) {
        if (value.kind() == Value::Kind::Flag)
            plain.set(name, value.toText());
    }
    _network->graph(path, plain, method, std::move(done));
}

void MobileFacebookService::loadInvitableFriends(Callback<bool, const Friends&> done)
{
    if (!_login->snSupportsFriends()) {
        later(0, [done] { done(false, {}); });
        return;
    }
    api("/me/invitable_friends", _session.bind([this, done](const Value& answer) { invitableFriendsArrived(answer, done); }));
}

// Dialogs

void MobileFacebookService::publishFeed(const Value& feed)
{
    const int32_t specId = feed["specId"].toInt32();
    if (feed.isNone()) {
        log(Level::DEBUG, "No feed data.");
        _feedCanceled->dispatch(0);
        return;
    }
    // After five seconds without an answer the post counts as cancelled, so that the game continues. A later answer is still
    // handled.
    Call patience = timeout(5000, [this, specId] { feedEnded(specId, false, ""); });
    if (!_login->snSupportsFriends())
        return;
    const Value content = Value::map(
        {{"description", feed["description"]}, {"title", feed["caption"]}, {"link", feed["link"]}, {"picture", feed["picture"]}});
    _network->shareLink(content, _session.bind([this, specId, patience](bool success, bool, const std::string& error) mutable {
        patience.cancel();
        feedEnded(specId, success, error);
    }));
}

void MobileFacebookService::feedEnded(int32_t specId, bool success, const std::string& error)
{
    log(Level::DEBUG, (success ? "Posted feed " : "No feed " + error + " ") + std::to_string(specId));
    (success ? _feedPosted : _feedCanceled)->dispatch(specId);
}

void MobileFacebookService::sendRequest(const Value& request)
{
    if (!_login->snSupportsFriends())
        return;
    if (request["to"].size() == 0) // the server has refused it
        return _requestCanceled->dispatch(nullptr);
    const Value content = Value::map({{"action_type", request["action_type"] == Value("send") ? "send" : "none"},
        {"message", request["message"]}, {"data", request["data"]}, {"object_id", request["object_id"]}, {"to", request["to"]},
        {"title", request["actionPrompt"]}});
    _network->requestDialog(content, _session.bind([this, request](bool success, bool isCanceled, const std::string& error) {
        requestEnded(request, success, isCanceled, error);
    }));
}

void MobileFacebookService::requestEnded(const Value& request, bool success, bool isCanceled, const std::string& error)
{
    if (success) {
        _requestSent->dispatch(Value::list({request["specId"], request["to"]}));
        return;
    }
    if (isCanceled)
        log(Level::DEBUG, "Send Request Cancelled");
    else
        log(Level::ERROR, "Error when sending facebook apprequest: " + (error.empty() ? "NULL" : error));
    _requestCanceled->dispatch(nullptr);
}

void MobileFacebookService::trackPurchase(const std::string& package, double price, const std::string& currency)
{
    _network->logPurchase(price, package, currency);
}

}
