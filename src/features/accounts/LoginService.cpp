#include "accounts/LoginService.h"
#include "accounts/LoginData.h"
#include "base/Log.h"
#include "core/StringUtil.h"
#include "doors/Accounts.h"
#include "doors/Tracking.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"
#include "viewLayout/ILayoutDataModel.h"

namespace service {

namespace {

constexpr int untilNextLook = 1500; // milliseconds

}

void LoginService::addCampaign(Fields& fields) const
{
    const auto campaign = _adjust ? _adjust->campaignName() : std::nullopt;
    if (!campaign)
        return;
    fields.value.set("zaz_source", "ad");
    fields.value.set("zaz_sourcetype", *campaign);
}

void LoginService::loginWithUserName(const std::string& userName)
{
    _asksWith.clear();
    _player->setName(userName);
    _player->setFirstName(userName);
    Fields fields{{"name", userName}};
    addCampaign(fields);
    logIn("user/login", std::move(fields));
}

// The network's own success and the login screen both ask for it. Of two logins at once the server might answer the one and go
// on with the other.
void LoginService::loginWithFacebookAccessToken(const std::string& accessToken, const std::string& fbUserId)
{
    if (isProcessing() && accessToken == _asksWith)
        return;
    _asksWith = accessToken;
    Fields fields{{"authToken", accessToken}, {"facebookId", fbUserId}, {"zazDevice", *_zazDevice}};
    addCampaign(fields);
    if (const std::string ids = std::exchange(_requestIds, {}); !util::StringUtil::trim(ids).empty())
        fields.value.set("request_ids", ids);
    logIn("user/login" + source(), std::move(fields));
}

// The server knows this client by another mark before the answer tells it; what else it answers meanwhile bears that one.
void LoginService::logIn(std::string path, Fields fields)
{
    hub->contextId.clear();
    post(std::move(path), std::move(fields), &LoginService::answered);
}

void LoginService::answered(const Value& answer)
{
    _asksWith.clear();
    // Before the hub compares it: a new login is not the game opened elsewhere.
    if (answer.has("contextId"))
        hub->contextId = answer["contextId"].toText();
    _untilSpecs.cancel();
    if (answer["player"].size())
        letIn(answer);
    else
        turnAway();
}

// The player has to choose another way, as soon as the login screen can be shown.
void LoginService::turnAway()
{
    if (_layouts && !_layouts->initialDataBarrierHit())
        _untilSpecs = timeout(untilNextLook, &LoginService::turnAway);
    else
        _displayLogin->dispatch();
}

void LoginService::letIn(const Value& answer)
{
    if (!_specs->isReady()) {
        log(Level::DEBUG, "LoginService - gameSpecs not ready. Trying again in 1.5 seconds...");
        _untilSpecs = timeout(untilNextLook, [this, answer] { letIn(answer); });
        return;
    }
    const auto data = dataModel::LoginData::read(answer);
    if (!data->isOk() || data->userId.empty()) {
        _loginFailed->dispatch();
        return;
    }
    enter(*data);
    if (_login->sn().empty())
        _login->setSn(model::LoginModel::SN_ZAZ);
    if (startText(*_injector, "appLinkData").empty()) // else the record follows, with what the link brings
        _playerService->setPlayerDataFromLogin(answer);
    _loginSuccess->dispatch();
}

void LoginService::logout()
{
    _untilSpecs.cancel();
    _trackLogout->dispatch(_player->playerId);
    hub->contextId.clear();
    post("user/logout", {}, {.isCarriedThrough = true}); // the next login must not cancel it
}

void LoginService::onLoadError(const net::HttpAnswer& answer)
{
    _asksWith.clear();
    SessionService::onLoadError(answer);
    _loginFailed->dispatch();
}

}
