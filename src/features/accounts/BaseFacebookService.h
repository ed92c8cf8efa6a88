#pragma once
#include "doors/SocialNetwork.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace model {
class ExperimentModel;
class PlayerModel;
}
namespace util {
class ErrorManager;
}

namespace service {

// Base of the services for the social network: loads the player's data, friends, requests and permissions. Subclasses connect to
// the network.
class BaseFacebookService : public Scoped, public IFacebookService {
public:
    std::string accessToken() const override { return _accessToken; }
    const Value& user() const override { return _user; }
    const Names& permissions() const override { return _permissions; }
    void loadFriends() override { loadFriends(3); }
    const Value& friends() const override { return _friends; }
    void loadAppRequests() override;
    const Value& pendingRequests() const override { return _appRequests; }
    void deleteRequest(const std::string& id) override;

protected:
    void setUser(const Value&);
    void loadPermissions();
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

    Value _user, _friends, _appRequests;
    Names _permissions;
    Call _nextTry; // of loadFriends(), after a failure

    Inject<model::ExperimentModel> _experiments;
    InjectOptional<std::vector<std::string>> _startRequests{"fb_request_ids"}; // the requests with which the game was started
    Inject<BaseSignal> _friendsLoaded{"fb_friends_loaded"}, _appRequestsLoaded{"fb_app_requests_loaded"};
};

}
