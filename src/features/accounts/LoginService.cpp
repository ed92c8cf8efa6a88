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

// Both the network's "fb_login_success" and the login screen call this. A second login with the same token is skipped: the server
// might answer one of them and continue with the session of the other.
void LoginService::loginWithFacebookAccessToken(const std::string& accessToken, const std::string& fbUserId)
{
    const bool isAnswered = _untilSpecs.isPending(); // it goes on as soon as the specs are there
    if (isAnswered || (isProcessing() && accessToken == _asksWith))
        return;
    _asksWith = accessToken;
    Fields fields{{"authToken", accessToken}, {"facebookId", fbUserId}, {"zazDevice", *_zazDevice}};
    addCampaign(fields);
    if (const std::string ids = std::exchange(_requestIds, {}); !util::StringUtil::trim(ids).empty())
        fields.value.set("request_ids", ids);
    logIn("user/login" + source(), std::move(fields));
}

// With this login the server creates a new context id, and other answers may contain it before this one arrives. So clear the old
// id: without an id the hub doesn't compare.
void LoginService::logIn(std::string path, Fields fields)
{
    addOnlyGame(fields);
    hub->contextId.clear();
    post(std::move(path), std::move(fields), &LoginService::answered);
}

void LoginService::answered(const Value& answer)
{
    _asksWith.clear();
    // Set the new id before the hub compares it. Otherwise the hub would report that the game was opened on another device.
    if (answer.has("contextId"))
        hub->contextId = answer["contextId"].toText();
    _untilSpecs.cancel();
    if (answer["player"].size())
        letIn(answer);
    else
        turnAway();
}

// The player has to choose another login. Waits until the login screen can be shown.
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
        turnAway();
        _loginFailed->dispatch();
        return;
    }
    enter(*data);
    if (_login->sn().empty())
        _login->setSn(model::LoginModel::SN_ZAZ);
    // Otherwise the record is requested after the link was processed, and includes its rewards.
    if (startText(*_injector, "appLinkData").empty())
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
