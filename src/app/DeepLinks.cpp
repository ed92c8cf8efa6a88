#include "app/DeepLinks.h"
#include "accounts/ILoginService.h"
#include "accounts/SessionService.h"
#include "base/Log.h"
#include "core/IStatsController.h"
#include "core/StringUtil.h"
#include "data/Percent.h"
#include "device/LifeCycle.h"
#include "doors/Accounts.h"
#include "doors/Sharing.h"
#include "lobby/DisplayLobbyCommand.h"
#include "player/PlayerModel.h"
#include "push/PushNotifications.h"
#include "records/IGameSpecs.h"
#include "server/EncryptedStorage.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"
#include "sharing/LinkedRequests.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace context {

namespace {

using util::StringUtil::split;

// The text after a word, up to the next "&".
std::string behind(std::string_view word, std::string_view text)
{
    const size_t at = text.find(word) + word.size();
    return std::string(text.substr(at, text.find('&', at) - at));
}

// The action is sent to the server with the player's session. So only paths like "feed/12-a?k=v&l=w" are allowed.
bool isClaimAction(std::string_view action)
{
    auto isWord = [](std::string_view word, std::string_view others) {
        return !word.empty() && std::ranges::all_of(word, [&](char c) {
            return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || others.find(c) != others.npos;
        });
    };
    const size_t question = action.find('?');
    const std::string_view path = action.substr(0, question);
    if (!path.starts_with("feed") || !isWord(path, "_-/") || path.find("//") != path.npos || path.ends_with('/'))
        return false;
    if (question == action.npos)
        return true;
    for (std::string_view pair : split(action.substr(question + 1), '&')) {
        const size_t equals = pair.find('=');
        if (equals == pair.npos || !isWord(pair.substr(0, equals), "_-") || !isWord(pair.substr(equals + 1), "_-."))
            return false;
    }
    return true;
}

class DeepLinks : public Scoped {
protected:
    void postConstruct() override
    {
        listen(_life->invoked, &DeepLinks::invoked);
        listen(*_loginProcessed, [this] { publish("handoffTicket", ""); }); // each ticket is valid for one login
        listen(*_linkProcessed, &DeepLinks::askForRecord);
        listen(*_playerLoaded, &DeepLinks::openGift);
        listen(_login->onLogout, [this] {
            _linkOrder.reset();
            if (_isGiftDue) // the next player hasn't followed this link
                forgetLink();
        });
        listen(*_loggedInAgain, [this] {
            if (!_services->isSameSession()) // otherwise the first request has waited
                later(0, &DeepLinks::askForGift); // the services start only now
        });
    }

private:
    void invoked(const device::Invocation& invocation)
    {
        if (std::exchange(_hasStarted, true) && _resumed)
            _resumed->dispatch();
        if (invocation.reason == "notification")
            _stats->event({"Player", "receive_push_notif", _notices ? _notices->identifier() : "unknown"});
        if (invocation.reason == "openUrl" && !invocation.arguments.empty())
            readParameters(invocation.arguments[0]);
        std::string action, accessToken;
        for (const std::string& argument : invocation.arguments)
            readClaim(argument, action, accessToken);
    }

    void publish(const char* name, std::string value) { _injector->value(std::move(value), name); }

    void readParameters(std::string_view address)
    {
        std::map<std::string, std::string, std::less<>> parameters;
        if (const auto pieces = split(address, '?'); pieces.size() > 1) {
            for (std::string_view item : split(pieces[1], '&')) {
                if (const auto parts = split(item, '='); parts.size() > 1)
                    parameters[std::string(parts[0])] = parts[1];
            }
        }
        const std::string link = readPercents(parameters["al_applink_data"]);
        publish("appLinkData", link);
        publish("appLinkSignature", parameters["sig"]);
        _isGiftDue = !link.empty() && !_login->userId.empty();
        if (_isGiftDue)
            later(0, &DeepLinks::askForGift); // after a break the game now logs in again first
        else if (!link.empty())
            _visits->hasEntered = false; // the next lobby follows it, also after a logout
        // Ignore the ticket if this device has a player: a stranger's link must not change the account.
        const bool isNewHere = _login->userId.empty() && !_storage->hasKey(model::LocalStorage::KES_ID_KEY);
        publish("handoffTicket", isNewHere ? parameters["handoff_ticket"] : "");
        publish("crossPromoCampaign", parameters["cp_campaign"]);
    }

    // The next login asks for the gift of a link. Whoever is logged in already gets it at once.
    void askForGift()
    {
        if (const std::string link = service::startText(*_injector, "appLinkData"); !link.empty())
            _players->appLink(link, service::startText(*_injector, "appLinkSignature"));
    }
    void askForRecord()
    {
        if (!_isGiftDue || _services->areStopped()) // the lobby after a new login would close it
            return;
        forgetLink();
        _linkOrder = _services->order.answering.value_or(0);
        _players->forceUpdatePlayerData();
    }
    void openGift()
    {
        if (!_linkOrder || _services->order.answering < _linkOrder) // this record is older than the link
            return;
        _linkOrder.reset();
        while (auto* earlier = _popups->find("AppLinkPendingReward")) // opens again
            earlier->removeFromParent(true);
        _rewards->followAppLinks();
    }
    void forgetLink()
    {
        _isGiftDue = false;
        publish("appLinkData", "");
        publish("appLinkSignature", "");
    }

    void readClaim(std::string_view argument, std::string& action, std::string& accessToken)
    {
        std::string wanted;
        if (argument.find("target_url") != argument.npos) {
            for (std::string_view item : split(argument.substr(argument.rfind('#') + 1), '&')) {
                const auto parts = split(item, '=');
                if (item.find("access_token") != item.npos && parts.size() == 2)
                    accessToken = parts[1];
                if (const size_t at = item.find("target_url="); at != item.npos)
                    readTarget(readPercents(item.substr(at + 11)), wanted);
            }
        } else if (argument.starts_with("http") && argument.find("feed") != argument.npos)
            wanted = argument.substr(argument.find("feed"));
        else
            return;

        if (isClaimAction(wanted))
            action = wanted;
        else if (!wanted.empty())
            log(Level::WARNING, "A link asks for something that no link may ask for.");
        if (!_claims || action.empty())
            return;
        _claims->setAction(action);
        claimSoon(accessToken, action);
    }

    void readTarget(const std::string& target, std::string& action)
    {
        const size_t slash = target.rfind('/');
        if (slash == target.npos)
            return;
        const std::string tail = readPercents(target.substr(slash + 1));
        if (tail.find("feed") != tail.npos)
            action = tail;
        if (tail.find("request_ids=") != tail.npos) {
            const std::string ids = behind("request_ids=", tail);
            _network->setRequestIds(ids);
            for (std::string_view id : split(ids, ','))
                _requests->ids.emplace_back(id);
        }
        if (tail.find("viral=") != tail.npos)
            _requests->viralId = behind("viral=", tail);
    }

    // Tries again every five seconds until the specs are loaded and the player is known.
    void claimSoon(const std::string& accessToken, const std::string& action)
    {
        // only the latest link is used
        _claiming = timeout(5000, [this, accessToken, action] { claim(accessToken, action); });
    }
    void claim(const std::string& accessToken, const std::string& action)
    {
        if (!_specs->isReady() || _player->facebookId.empty())
            claimSoon(accessToken, action);
        else if (!accessToken.empty())
            _claims->claimWithAccessToken(action, accessToken);
        else
            _claims->claimWithFBUserId(_player->facebookId);
    }

    bool _hasStarted = false;
    bool _isGiftDue = false; // for a link that was opened during the game
    std::optional<double> _linkOrder; // of its request, until a player record arrives that was asked for later
    Call _claiming;

    Inject<command::lobby::EntryRewards> _rewards;
    Inject<command::lobby::LobbyVisits> _visits;
    Inject<Injector> _injector;
    Inject<device::LifeCycle> _life;
    Inject<model::IEncryptedStorage> _storage;
    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
    Inject<model::PlayerModel> _player;
    Inject<service::ILoginService> _network;
    Inject<service::IPlayerService> _players;
    Inject<service::IStatsController> _stats;
    InjectOptional<service::IClaimService> _claims;
    InjectOptional<service::IPushNotificationService> _notices;
    Inject<service::LinkedRequests> _requests;
    Inject<service::ServiceHub> _services;
    Inject<BaseSignal> _linkProcessed{"AppLinkProcessedSignal"}, _loginProcessed{"LoginProcessedSignal"},
        _loggedInAgain{"ReauthSuccessSignal"}, _playerLoaded{"PlayerDataLoadedSignal"};
    Inject<view::PopupManager> _popups;
    InjectOptional<BaseSignal> _resumed{"TrackAppResumeSignal"};
};

}

Ref<Scoped> followDeepLinks(Injector& injector)
{
    return injector.make<DeepLinks>();
}

}
