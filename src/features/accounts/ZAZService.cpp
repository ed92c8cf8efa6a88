#include "accounts/ZAZService.h"
#include "accounts/LoginData.h"
#include "base/Error.h"
#include "base/Log.h"
#include "core/StringUtil.h"
#include "data/Json.h"
#include "device/DeviceInfo.h"
#include "doors/Device.h"
#include "server/EncryptedStorage.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"

namespace service {

using dataModel::LoginData;
using model::LocalStorage;
using util::StringUtil::lowerCase;

namespace {

constexpr const char *LOGIN = "user/login", *REQUEST_CREATE = "user/requestcreate", *CREATE = "user/create",
                     *STATUS = "user/status";
const Terms raw{.isRaw = true}; // these answers aren't wrapped in the usual envelope

// Adds the ticket from a link in another game. It opens the player's account there.
void addHandOff(Fields& fields, Injector& injector)
{
    const std::string ticket = startText(injector, "handoffTicket");
    if (ticket.empty())
        return;
    fields.value.set("handoff_ticket", ticket);
    fields.value.set("cp_campaign", startText(injector, "crossPromoCampaign"));
}

// Returns none for an invalid answer. The caller then treats the request as failed, so that the player doesn't wait forever.
Value readJson(const Value& answer)
{
    try {
        return json::read(answer.bytes().text());
    } catch (const DataError&) {
        report(std::current_exception(), "an answer about the account");
        return {};
    }
}

}

void ZAZService::requestCreationToken()
{
    post(REQUEST_CREATE, {}, &ZAZService::creationTokenArrived, raw);
}

void ZAZService::creationTokenArrived(const Value& answer)
{
    _creationToken->dispatchAsync(std::string(answer.bytes().text()));
}

void ZAZService::requestLoginToken()
{
    // A login may follow at once. The old token isn't valid any more, so it needs this answer.
    post("user/requestotl", {}, &ZAZService::loginTokenArrived, {.isRaw = true, .isCarriedThrough = true});
}

void ZAZService::renewLoginToken()
{
    _tokenRequest = later(1, &ZAZService::requestLoginToken);
}

void ZAZService::loginTokenArrived(const Value& answer)
{
    const std::string token(answer.bytes().text());
    _store->setString(LocalStorage::LOGIN_TOKEN_KEY, token);
    _loginToken->dispatchAsync(token);
}

// Logs in as soon as the server reports the new account as active.
void ZAZService::createUserAccount(const std::string& createToken, const std::string& name, const std::string& email,
    const std::string& password, bool emailOptIn)
{
    forgetAttempt();
    _email = lowerCase(email);
    _name = name;
    _hasPassword = !password.empty();
    _accountActive->addOnce(_untilActive.bind([this, email, password] { login(email, password); }));

    Fields fields{{"createToken", createToken}, {"name", name}, {"email", _email}, {"password", password}, {"optIn", emailOptIn},
        {"zazDevice", *_zazDevice}};
    addHandOff(fields, *_injector);
    post(CREATE + source() + "&flashInfo=" + _device->capabilities, std::move(fields), &ZAZService::created, raw);
}

void ZAZService::created(const Value& answer)
{
    const Value json = readJson(answer);
    auto response = make<dataModel::CreateUserResponse>();
    hub->serializer.copyFields(json, *response);
    const bool isNobody = response->kesId.empty() && !_hasPassword; // an account without a password needs its id to log in
    if (json.isNone() || response->status == dataModel::Response::FAIL_STATUS || isNobody) {
        log(Level::ERROR, "ZAZService - no account: " + response->status + " " + response->message);
        loginFailed();
        return;
    }
    keepAccount(response->kesId);
    _accountActive->dispatchAsync();
}

void ZAZService::verifyCode(const std::string& kesId, const std::string& code)
{
    post("user/verify", {{"kesId", kesId}, {"code", code}}, raw);
}

void ZAZService::resendVerifyCode(const std::string& kesId)
{
    post("user/reverify", {{"kesId", kesId}}, raw);
}

void ZAZService::forgotPassword(const std::string& email)
{
    post("user/resetpassword", {{"email", lowerCase(email)}}, {.isRaw = true, .isCarriedThrough = true}); // the player goes on
}

void ZAZService::setIdentity(const std::string& firstName, const std::string& pictureUrl)
{
    post("user/setidentity", {{"firstName", firstName}, {"profilePic", pictureUrl}}, &ZAZService::identitySet, raw);
}

void ZAZService::identitySet()
{
    _accountActive->dispatch();
}

void ZAZService::loginWhenActive()
{
    stopWaiting();
    _accountActive->addOnce(_untilActive.bind([this] { _storedLogin = later(1, [this] { login(); }); }));
    loginStatus();
}

void ZAZService::loginStatus()
{
    if (!hasKesId())
        return;
    replaceAttempt();
    post(STATUS, {{"kesId", _store->textOf(LocalStorage::KES_ID_KEY)}}, &ZAZService::statusArrived, raw);
}

void ZAZService::statusArrived(const Value& answer)
{
    const std::string status = readJson(answer)["userStatus"].textOr("");
    if (status == "ACTIVE" || status == "VERIFIED") {
        _accountActive->dispatch();
    } else {
        stopWaiting();
        _displayLogin->dispatch();
    }
}

void ZAZService::login(const std::string& email, const std::string& password)
{
    stopWaiting();
    _sentToken.clear();
    const std::string kesId = _store->textOf(LocalStorage::KES_ID_KEY), token = _store->textOf(LocalStorage::LOGIN_TOKEN_KEY);
    Fields fields{{"zazDevice", *_zazDevice}};
    auto with = [&](const char* who, const std::string& name, const char* proof, const std::string& secret) {
        fields.value.set(who, name);
        fields.value.set(proof, secret);
    };
    if (!email.empty() && !password.empty())
        with("email", lowerCase(email), "kesPw", password);
    else if (!kesId.empty() && !password.empty())
        with("kesId", kesId, "kesPw", password);
    else if (!email.empty() && !token.empty())
        with("email", lowerCase(email), "kesOtl", token);
    else if (!kesId.empty() && !token.empty()) {
        with("kesId", kesId, "kesOtl", token);
        _sentToken = token;
    } else if (!kesId.empty())
        fields.value.set("kesId", kesId);
    else {
        _noLogin->dispatch();
        return;
    }
    addHandOff(fields, *_injector);
    addOnlyGame(fields);
    if (hub->arePaused())
        fields.value.set("staysInGame", true);
    else
        hub->contextId.clear(); // the answer contains the new one
    replaceAttempt();
    _tokenRequest.cancel(); // it would replace this request, and each login renews the token
    post(LOGIN + source() + "&flashInfo=" + _device->capabilities, std::move(fields), &ZAZService::loggedIn, raw);
}

void ZAZService::loggedIn(const Value& answer)
{
    const Value json = readJson(answer);
    const auto data = LoginData::read(json);
    if (json.isNone() || !data->isOk() || data->userId.empty()) {
        loginRefused();
        return;
    }
    keepAccount(data->userId);
    _store->setString(LocalStorage::EMAIL_KEY, _email);
    if (!_hasPassword)
        _store->setString(LocalStorage::GUEST_NAME_KEY, _name);
    forgetAttempt();
    hub->contextId = data->contextId;
    enter(*data);
    _login->setSn(model::LoginModel::SN_GUEST);
    renewLoginToken();
    _loginSuccess->dispatch();
}

// The stored token may be used up already. Try again with a newer one that has arrived meanwhile, or without: accounts of this
// device need none.
void ZAZService::loginRefused()
{
    if (_sentToken.empty()) {
        loginFailed();
        return;
    }
    if (_store->textOf(LocalStorage::LOGIN_TOKEN_KEY) == _sentToken)
        _store->remove(LocalStorage::LOGIN_TOKEN_KEY);
    _sentToken.clear();
    _storedLogin = later(0, [this] { login(); });
}

void ZAZService::loginFailed()
{
    forgetAttempt();
    _loginFailed->dispatch();
}

// The stored token belongs to the previous account, so remove it when the account changes.
void ZAZService::keepAccount(const std::string& kesId)
{
    if (kesId.empty() || !isSet(readNumber(kesId)) || kesId == _store->textOf(LocalStorage::KES_ID_KEY))
        return;
    _store->remove(LocalStorage::LOGIN_TOKEN_KEY);
    _store->setString(LocalStorage::KES_ID_KEY, kesId);
}

bool ZAZService::hasKesId() const
{
    return !_store->textOf(LocalStorage::KES_ID_KEY).empty();
}

void ZAZService::clearStoredLogin()
{
    forgetAttempt();
    _tokenRequest.cancel();
    _store->clearForLogin();
}

// Cancels a running login or status request, because only the latest attempt counts.
void ZAZService::replaceAttempt()
{
    if (getCurrentRequestBase() == LOGIN || getCurrentRequestBase() == STATUS)
        abort();
}

void ZAZService::stopWaiting()
{
    _untilActive.clear();
    _storedLogin.cancel();
}

void ZAZService::forgetAttempt()
{
    stopWaiting();
    _email.clear();
    _name.clear();
    _hasPassword = false;
}

void ZAZService::onHttpStatus(int status)
{
    _nativeLog->dispatch("HTTPStatus: " + std::to_string(status) + " " + currentRequest());
}

// An answer in JSON means that the server has refused the request. Everything else is a connection error.
void ZAZService::onLoadError(const net::HttpAnswer& answer)
{
    try {
        json::read(answer.body.text());
    } catch (const DataError&) {
        SessionService::onLoadError(answer);
        return;
    }
    const std::string path = getCurrentRequestBase();
    if (path == LOGIN)
        loginRefused();
    else if (path == REQUEST_CREATE || path == CREATE)
        loginFailed();
    else if (path == STATUS) {
        stopWaiting();
        _displayLogin->dispatch(); // otherwise the player would stay at the splash screen
    }
}

}
