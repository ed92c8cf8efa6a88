#include "accounts/FacebookService.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "core/ErrorManager.h"
#include "core/StringUtil.h"
#include "data/Json.h"
#include "device/SocialPage.h"
#include "device/Window.h"
#include "doors/Accounts.h"
#include "player/PlayerModel.h"
#include "records/GiftOffer.h"
#include "records/PlayerEvents.h"
#include "server/LoginModel.h"
#include "sounds/ISoundManager.h"

namespace service {

void FacebookService::postConstruct()
{
    const Value options = Value::map({{"appId", *_appId}, {"channelUrl", *_serverUrl + "channel.html"}, {"status", true},
        {"cookie", true}, {"xfbml", true}, {"hideCallback", "hideGame"}, {"frictionlessRequests", true}, {"version", "v2.3"}});
    _page->initialise(*_appId, options, bind(&FacebookService::initialised));
}

// Login

void FacebookService::initialised(const Value& login)
{
    if (hasFailed(login)) {
        _fail->dispatch();
        return;
    }
    _accessToken = login["accessToken"].textOr("");
    _signedRequest = login["signedRequest"].textOr("");
    _login->setSn(model::LoginModel::SN_FACEBOOK);
    loadUserInfo(bind([this](const Value& answer) {
        if (!hasFailed(answer))
            setUser(answer);
    }));
    loadAppRequests();
    loadPermissions();
    _success->dispatch();
}

void FacebookService::ask(const Names& permissions, Callback<bool> success, bool isReported)
{
    showPage();
    _page->login(
        Value::map({{"scope", util::StringUtil::join(permissions, ",")}}), bind([this, success, isReported](const Value& answer) {
            const bool isGranted = !hasFailed(answer);
            if (!isGranted) {
                const std::string failure = json::write(answer);
                log(Level::ERROR, "The network grants nothing more: " + failure);
                if (isReported)
                    _errors->reportClientError(
                        {.name = "FacebookService onLoginWithPublishPermissions failure", .message = failure});
            }
            success(isGranted);
        }));
}

void FacebookService::loginWithReadPermissions(const Names& permissions, Callback<bool> success)
{
    ask(permissions, std::move(success), false);
}

void FacebookService::loginWithPublishPermissions(const Names& permissions, Callback<bool> success)
{
    ask(permissions, std::move(success), true);
}

// Requests

void FacebookService::api(const std::string& path, Answered done, const Value& fields, const std::string& method)
{
    _page->graph(path, fields, method, std::move(done));
}

void FacebookService::batchRequest(const Value& requests, Answered done)
{
    _page->batch(requests, std::move(done));
}

void FacebookService::loadInvitableFriends(Callback<bool, const Friends&> done)
{
    api("/me/invitable_friends", bind([this, done](const Value& answer) { invitableFriendsArrived(answer, done); }),
        Value::map({{"limit", 1000}}));
}

// Dialogs

void FacebookService::showPage()
{
    if (_window && _window->isFullScreen())
        _window->setFullScreen(false);
}

void FacebookService::ui(const std::string& dialog, const Value& content, Answered done)
{
    showPage();
    _page->dialog(dialog, content, std::move(done));
}

void FacebookService::publishFeed(const Value& feed)
{
    if (feed.isNone()) {
        log(Level::DEBUG, "No feed data.");
        _feedCanceled->dispatch(0);
        return;
    }
    const int32_t specId = feed["specId"].toInt32();
    ui("feed", feed, bind([this, specId](const Value& answer) {
        const bool isPosted = answer.has("post_id");
        log(Level::DEBUG, (isPosted ? "posted feed: " : "cancelled feed post ") + std::to_string(specId));
        (isPosted ? _feedPosted : _feedCanceled)->dispatch(specId);
    }));
}

void FacebookService::sendRequest(const Value& request)
{
    if (request.isNone())
        return;
    const int32_t specId = request["specId"].toInt32();
    if (request["to"].size() == 0) {
        log(Level::DEBUG, "There is no one to send the request to");
        _requestCanceled->dispatch(specId);
        return;
    }
    Value content = request;
    content.set("show_error", true);
    auto ended = [this, specId, to = request["to"]](const Value& answer) {
        if (answer.has("request"))
            return _requestSent->dispatch(Value::list({specId, to}));
        log(Level::ERROR, "The request " + std::to_string(specId) + " was not sent: " + json::write(answer));
        _requestCanceled->dispatch(specId);
    };
    // After five seconds without an answer the request counts as cancelled, so that the game continues. A later answer is still
    // handled.
    Call patience = timeout(5000, [ended] { ended({}); });
    ui("apprequests", content, bind([ended, patience](const Value& answer) mutable {
        patience.cancel();
        ended(answer);
    }));
}

// Shop

std::string FacebookService::productAddress(int32_t packageId) const
{
    return *_serverUrl + "products/" + std::to_string(packageId);
}

std::string FacebookService::newRequestId() const
{
    return _player->playerId + "_" + numberText(std::floor(epochNow()));
}

void FacebookService::purchase(int32_t packageId)
{
    pay("pay",
        Value::map({{"action", "purchaseitem"}, {"product", productAddress(packageId)}, {"quantity", 1},
            {"request_id", newRequestId()}}),
        packageId);
}

void FacebookService::redeemGiftCard()
{
    pay("pay", Value::map({{"action", "redeem"}, {"request_id", newRequestId()}}), 0);
}

void FacebookService::gift(int32_t packageId, const std::string& to)
{
    log(Level::WARNING, "Gift to friend :In- Game- Gifting feature ");
    pay("gift", Value::map({{"product", productAddress(packageId)}, {"to", to}}), packageId);
}

void FacebookService::pay(const char* dialog, const Value& content, int32_t packageId)
{
    ui(dialog, content, bind([this, content, packageId](const Value& answer) {
        if (answer["status"] == Value("completed")) {
            log(Level::MESSAGE, "The network has sold something: " + answer["request"].textOr(""));
            timeout(1500, [this] { // gives the server time to learn of the purchase from the network
                _players->forceUpdatePlayerData();
                _sounds->playSoundFromList("UI_Global_Buy");
            });
            return;
        }
        log(Level::WARNING,
            "The network has sold nothing: " + json::write(content) + ": " + answer["status"].textOr("no answer"));
        auto canceled = make<dataModel::event::playerEvents::PurchaseComplete>();
        canceled->productId = packageId;
        _purchaseCanceled->dispatch(*canceled);
    }));
}

void FacebookService::sendMessage(int32_t packageId, const std::string& to)
{
    ui("send",
        Value::map(
            {{"app_id", *_appId}, {"redirect_uri", "https://" + *_redirect}, {"link", productAddress(packageId)}, {"to", to}}));
}

void FacebookService::invokeCustomMessageDialog(const std::string& playerId)
{
    dataModel::social::SendGiftData gift;
    gift.recipientId = playerId;
    gift.customMessage = "Happy Birthday";
    _players->sendInGameGift(gift);
}

}
