#pragma once
#include "doors/SocialNetwork.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace model {
class ExperimentModel;
class ICookieModel;
class PlayerModel;
}
namespace util {
class ErrorManager;
}

namespace service {

// Base of the services for the social network: loads the player's data, friends, requests and permissions. Subclasses connect to
// the network. Where the game may store cookies, data and friends are loaded anew only after some hours.
class BaseFacebookService : public Scoped, public IFacebookService {
public:
    static constexpr const char *USER_INFO_COOKIE = "fb_user_info_cookie", *FRIEND_LIST_COOKIE = "fb_friend_list_cookie";
    static constexpr int USER_INFO_TTL = 4 * 3600, FRIEND_LIST_TTL = 24 * 3600; // seconds
    std::string accessToken() const override { return _accessToken; }
    const Value& user() const override { return _user; }
    const Names& permissions() const override { return _permissions; }
    void loadFriends() override { loadFriends(3); }
    const Value& friends() const override { return _friends; }
    void loadAppRequests() override;
    const Value& pendingRequests() const override { return _appRequests; }
    void deleteRequest(const std::string& id) override;
    void loadPermissions();

protected:
    void loadUserInfo(Answered done);
    void setUser(const Value&);
    void invitableFriendsArrived(const Value& answer, const Callback<bool, const Friends&>& done);
    void forget(); // clears all data of the player and ignores answers that are still to come

    Scope _session; // ends at logout, with all callbacks that are bound to it
    std::string _accessToken;

    Inject<model::PlayerModel> _player;
    Inject<util::ErrorManager> _errors;

private:
    void loadFriends(int retries);
    void friendsArrived(const Value& answer, int retries);
    void appRequestsArrived(const Value& answer);
    void permissionsArrived(const Value& answer);
    void reportVerbosely(const char* message, const Value& details = {});
    Value kept(const char* cookie) const; // none for another login than the current one
    void keep(const char* cookie, const Value& answer, int seconds);

    Value _user, _friends, _appRequests;
    Names _permissions;
    Call _nextTry; // of loadFriends(), after a failure

    Inject<model::ExperimentModel> _experiments;
    Inject<model::ICookieModel> _cookies;
    InjectOptional<std::vector<std::string>> _startRequests{"fb_request_ids"}; // the requests with which the game was started
    Inject<BaseSignal> _friendsLoaded{"fb_friends_loaded"}, _appRequestsLoaded{"fb_app_requests_loaded"};
};

}
