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

// What the game knows of the player from the social network, whichever way leads there.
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
    void forget(); // the player, and the answers that are still on their way to him

    Scope _session; // until the logout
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
    Call _nextTry; // to load the friends

    Inject<model::ExperimentModel> _experiments;
    InjectOptional<std::vector<std::string>> _startRequests{"fb_request_ids"}; // that the game was started with
    Inject<BaseSignal> _friendsLoaded{"fb_friends_loaded"}, _appRequestsLoaded{"fb_app_requests_loaded"};
};

}
