#include "accounts/BaseFacebookService.h"
#include "base/Log.h"
#include "core/ErrorManager.h"
#include "core/StringUtil.h"
#include "data/Hash.h"
#include "player/PlayerModel.h"
#include "records/ActiveExperiments.h"
#include "server/CookieModel.h"
#include "server/ExperimentModel.h"

namespace service {

namespace {

// The network answers with a plain list or with {"data": [...]}. Null: the answer contains no list.
const Value* listIn(const Value& answer)
{
    const Value& list = answer.kind() == Value::Kind::List ? answer : answer["data"];
    return list.kind() == Value::Kind::List ? &list : nullptr;
}

}

Value BaseFacebookService::kept(const char* cookie) const
{
    const Value kept = _cookies->getCookie(cookie);
    return kept["login"] == Value(hash::md5(_accessToken)) ? kept["answer"] : Value();
}

void BaseFacebookService::keep(const char* cookie, const Value& answer, int seconds)
{
    _cookies->setCookie(cookie, Value::map({{"login", hash::md5(_accessToken)}, {"answer", answer}}), seconds);
}

void BaseFacebookService::loadUserInfo(Answered done)
{
    if (const Value known = kept(USER_INFO_COOKIE); !known.isNone()) {
        later(0, [done, known] { done(known); });
        return;
    }
    auto arrived = [this, done](const Value& answer) {
        if (!hasFailed(answer))
            keep(USER_INFO_COOKIE, answer, USER_INFO_TTL);
        done(answer);
    };
    api("/me", _session.bind(arrived), Value::map({{"fields", "id,name,first_name,installed,email,picture"}}));
}

void BaseFacebookService::setUser(const Value& user)
{
    _user = user;
    _player->setName(user["name"].textOr(""));
    _player->setFirstName(user["first_name"].textOr(""));
    if (const Value& picture = user["picture"]["data"]["url"]; !picture.isNone())
        _player->setImageUrl(picture.toText());
    _player->facebookId = userId();
}

void BaseFacebookService::forget()
{
    _session.clear();
    _nextTry.cancel();
    _accessToken.clear();
    _user = _friends = _appRequests = {};
    _permissions.clear();
    for (const char* cookie : {USER_INFO_COOKIE, FRIEND_LIST_COOKIE})
        _cookies->deleteCookie(cookie);
}

void BaseFacebookService::loadFriends(int retries)
{
    if (const Value known = kept(FRIEND_LIST_COOKIE); !known.isNone()) {
        _friends = known;
        _friendsLoaded->dispatchAsync();
        return;
    }
    reportVerbosely("loadFriends");
    api("me/friends", _session.bind([this, retries](const Value& answer) { friendsArrived(answer, retries); }),
        Value::map({{"fields", "id,name,installed"}, {"limit", 1000}}));
}

void BaseFacebookService::friendsArrived(const Value& answer, int retries)
{
    if (answer.isNone())
        return;
    const Value* list = listIn(answer);
    reportVerbosely("onFriendsLoaded", Value::map({{"friends", list ? list->size() : 0}}));
    if (list) {
        _friends = *list;
        keep(FRIEND_LIST_COOKIE, _friends, FRIEND_LIST_TTL);
        _friendsLoaded->dispatch();
    } else if (retries > 0)
        _nextTry = timeout(1000, [this, retries] { loadFriends(retries - 1); });
    else
        log(Level::ERROR, "The network does not say who the player's friends are");
}

void BaseFacebookService::invitableFriendsArrived(const Value& answer, const Callback<bool, const Friends&>& done)
{
    if (const Value& error = answer["error"]; !error.isNone()) {
        _errors->reportClientError({.name = "Base Facebook Service", .message = error["message"].textOr("")});
        done(false, {});
        return;
    }
    Friends friends;
    const Value* list = listIn(answer);
    for (const Value& row : (list ? *list : answer["data"]).items()) {
        if (row["id"].isNone())
            continue;
        auto& person = *friends.emplace_back(make<dataModel::PlayerSummary>());
        person.status = dataModel::PlayerSummary::INVITE;
        person.networkUserId = row["id"].toText();
        const std::string name = row["name"].textOr("");
        const auto words = util::StringUtil::split(name, ' ');
        person.setFullName(name);
        person.setFirstName(std::string(words.front()));
        if (words.size() > 1)
            person.lastName = words.back();
        person.imageUrl = row["picture"]["data"]["url"].textOr("");
    }
    done(true, friends);
}

void BaseFacebookService::loadAppRequests()
{
    api("me/apprequests", _session.bind(*this, &BaseFacebookService::appRequestsArrived), Value::map({{"limit", 1000}}));
}

void BaseFacebookService::appRequestsArrived(const Value& answer)
{
    const Value* list = listIn(answer);
    if (!list)
        return;
    const bool hidesRequests
        = _experiments->has(enums::ActiveExperiments::REQUEST_HIDING_ON); // except those with which the game was started
    _appRequests = Value::list();
    for (const Value& request : list->items()) {
        const std::string id = request["id"].textOr("");
        const std::string_view name = std::string_view(id).substr(0, id.find('_'));
        const bool isHidden = hidesRequests && !name.empty() && std::ranges::find(*_startRequests, name) == _startRequests->end();
        if (isId(id) && !isHidden)
            _appRequests.add(request);
    }
    _appRequestsLoaded->dispatch();
}

void BaseFacebookService::deleteRequest(const std::string& id)
{
    if (!isId(id)) {
        log(Level::WARNING, "This is no request of the network: " + id);
        return;
    }
    Value left = Value::list();
    for (const Value& request : _appRequests.items()) {
        if (request["id"].text() != id)
            left.add(request);
    }
    if (!_appRequests.isNone())
        _appRequests = std::move(left);
    api(id, {}, {}, "DELETE");
}

void BaseFacebookService::loadPermissions()
{
    api("me/permissions", _session.bind(*this, &BaseFacebookService::permissionsArrived));
}

void BaseFacebookService::permissionsArrived(const Value& answer)
{
    if (hasFailed(answer)) {
        log(Level::ERROR, "The network does not say what it allows");
        return;
    }
    // Only plain lists are read. For {"data": [...]} the list stays empty, and features ask for a permission when they need it.
    _permissions.clear();
    for (const Value& each : answer.items()) {
        if (each["permission"].kind() == Value::Kind::Text && each["status"] == Value("granted"))
            _permissions.push_back(each["permission"].toText());
    }
    log(Level::DEBUG, "Facebook Permissions: " + util::StringUtil::join(_permissions, ","));
    _player->permissions = _permissions;
    if (hasPermission("user_friends"))
        loadFriends();
}

// Pass only numbers as details, no personal data: the report leaves the device.
void BaseFacebookService::reportVerbosely(const char* message, const Value& details)
{
    if (_experiments->has(enums::ActiveExperiments::SHOW_VERBOSE_CLIENT_LOGGING_ON))
        _errors->reportClientError({.name = "Base Facebook Service", .message = message, .details = details});
}

}
