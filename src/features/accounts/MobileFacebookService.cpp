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
    const bool isOpen = _network->accessToken().has_value(), wasOpen = _storage->hasKey(model::LocalStorage::ACCESS_TOKEN_KEY);
    const char* found = isOpen ? "session already open" : wasOpen ? "logging in" : "login fail";
    log(Level::DEBUG, std::string("MobileFacebookService - ") + found);
    if (isOpen)
        loggedIn();
    else if (wasOpen)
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

// The network may take a minute. Whoever has begun to play with another account until then stays in it.
bool MobileFacebookService::isTooLate() const
{
    return _login->sn() == model::LoginModel::SN_GUEST || _login->sn() == model::LoginModel::SN_ZAZ;
}

void MobileFacebookService::loggedIn()
{
    if (isTooLate())
        return;
    _accessToken = _network->accessToken().value_or("");
    _storage->setString(model::LocalStorage::ACCESS_TOKEN_KEY, _accessToken);
    _isLoggedIn = true;
    _login->setSn(model::LoginModel::SN_FACEBOOK);
    loadUserInfo(_session.bind(*this, &MobileFacebookService::userArrived));
}

void MobileFacebookService::userArrived(const Value& answer)
{
    if (isTooLate()) {
        _isLoggedIn = false;
        return;
    }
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
    // An answer that comes after the logout must not open a dialog for the next player.
    _network->graph(path, plain, method, _session.bind([done = std::move(done)](const Value& answer) { done(answer); }));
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

void MobileFacebookService::ui(const std::string& dialog, const Value& content, Answered done)
{
    if (!_login->snSupportsFriends())
        return;
    auto ended = _session.bind([done](bool success, bool isCanceled, const std::string& text) {
        done(Value::map({{"success", success}, {"canceled", isCanceled}, {"text", text}}));
    });
    if (dialog == "feed")
        _network->shareLink(Value::map({{"description", content["description"]}, {"title", content["caption"]},
                                {"link", content["link"]}, {"picture", content["picture"]}}),
            ended);
    else if (dialog == "apprequests")
        _network->requestDialog(
            Value::map({{"action_type", content["action_type"] == Value("send") ? "send" : "none"},
                {"message", content["message"]}, {"data", content["data"]}, {"object_id", content["object_id"]},
                {"to", content["to"]}, {"title", content["actionPrompt"]}}),
            ended);
    else
        log(Level::WARNING, "method( " + dialog + " ), not handled in MobileFacebookService::ui");
}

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
    Call patience = timeout(5000, [this, specId] { feedEnded(specId, {}); });
    ui("feed", feed, _session.bind([this, specId, patience](const Value& answer) mutable {
        patience.cancel();
        feedEnded(specId, answer);
    }));
}

void MobileFacebookService::feedEnded(int32_t specId, const Value& answer)
{
    const bool isPosted = answer["success"].truth();
    log(Level::DEBUG, (isPosted ? "Posted feed " : "No feed " + answer["text"].textOr("") + " ") + std::to_string(specId));
    (isPosted ? _feedPosted : _feedCanceled)->dispatch(specId);
}

void MobileFacebookService::sendRequest(const Value& request)
{
    if (!_login->snSupportsFriends())
        return;
    if (request["to"].size() == 0) // the server has refused it
        return _requestCanceled->dispatch(nullptr);
    ui("apprequests", request, _session.bind([this, request](const Value& answer) { requestEnded(request, answer); }));
}

void MobileFacebookService::requestEnded(const Value& request, const Value& answer)
{
    if (answer["success"].truth()) {
        _requestSent->dispatch(Value::list({request["specId"], request["to"]}));
        return;
    }
    const std::string error = answer["text"].textOr("");
    if (answer["canceled"].truth())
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
