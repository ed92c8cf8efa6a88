#pragma once
#include "doors/SocialNetwork.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace service {

// For a build without a social network: nobody is logged in there, and no call is answered.
class NullFacebookService : public Scoped, public IFacebookService {
public:
    void login() override { }
    void logout() override { }
    bool isLoggedIn() const override { return false; }
    std::string accessToken() const override { return {}; }
    const Value& user() const override { return _none; }
    void loginWithReadPermissions(const Names&, Callback<bool>) override { }
    void loginWithPublishPermissions(const Names&, Callback<bool>) override { }
    const Names& permissions() const override { return _noNames; }
    bool hasPermission(std::string_view) const override { return true; }
    void loadFriends() override { }
    const Value& friends() const override { return _none; }
    void loadInvitableFriends(Callback<bool, const Friends&>) override { }
    void loadAppRequests() override { }
    const Value& pendingRequests() const override { return _none; }
    void deleteRequest(const std::string&) override { }
    void api(const std::string&, Answered, const Value&, const std::string&) override { }
    void publishFeed(const Value&) override { }
    void sendRequest(const Value&) override { }
    void ui(const std::string&, const Value&, Answered) override { }
    void trackPurchase(const std::string&, double, const std::string&) override { }

protected:
    void postConstruct() override { _fail->dispatchAsync(); } // so that the player can log in with an account of the game

private:
    const Value _none;
    const Names _noNames;
    Inject<BaseSignal> _fail{"fb_login_fail"};
};

// The same, but requests and logins fail instead of staying without an answer.
class DesktopFacebookService : public NullFacebookService {
public:
    void loginWithReadPermissions(const Names&, Callback<bool> success) override { refuse(success); }
    void loginWithPublishPermissions(const Names&, Callback<bool> success) override { refuse(success); }
    void api(const std::string&, Answered done, const Value&, const std::string&) override
    {
        later(0, [done] { done(Value::map({{"error", "No Facebook Service present"}})); });
    }

private:
    void refuse(const Callback<bool>& success)
    {
        later(0, [success] { success(false); });
    }
};

}
