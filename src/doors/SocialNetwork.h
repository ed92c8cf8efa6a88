#pragma once
#include "base/Callback.h"
#include "base/Value.h"
#include "display/Bitmap.h"
#include "records/PlayerIdentity.h"

namespace service {

// The player's social network. These named signals report its results:
//     fb_login_success, fb_login_fail    after login(), and at the start if the player is still logged in from an earlier run
//     fb_friends_loaded, fb_app_requests_loaded
//     fb_request_sent                    [kind of request, [ids of the receivers]]
//     fb_request_canceled                also when it failed
//     fb_feed_posted, fb_feed_canceled   kind of feed
class IFacebookService {
public:
    using Names = std::vector<std::string>;
    using Friends = std::vector<Ref<dataModel::PlayerSummary>>;
    using Answered = Callback<const Value&>;
    static bool hasFailed(const Value& answer) // of api()
    {
        return answer.isNone() || answer.has("error") || answer["body"].has("error");
    }

    virtual ~IFacebookService() = default;
    virtual void login() = 0;
    virtual void logout() = 0; // also forgets the user's data and friends
    virtual bool isLoggedIn() const = 0; // true even before the user's data are loaded
    virtual std::string accessToken() const = 0; // empty when not logged in
    virtual std::string signedRequest() const { return {}; } // of a login on the network's own page
    virtual const Value& user() const = 0; // none until the data are loaded
    std::string userId() const { return user()["id"].textOr(""); }

    // Asks the player for more permissions. `success` only means that the dialog was completed; some may be refused, so
    // check "/me/permissions" afterwards.
    virtual void loginWithReadPermissions(const Names& permissions, Callback<bool> success) = 0;
    virtual void loginWithPublishPermissions(const Names& permissions, Callback<bool> success) = 0;
    virtual const Names& permissions() const = 0;
    virtual bool hasPermission(std::string_view name) const
    {
        return std::ranges::find(permissions(), name) != permissions().end();
    }

    virtual void loadFriends() = 0;
    virtual const Value& friends() const = 0; // as the network lists them; none before they are loaded
    // Loads the friends who don't play yet. False: the request failed.
    virtual void loadInvitableFriends(Callback<bool, const Friends&> done) = 0;
    virtual void loadAppRequests() = 0;
    virtual const Value& pendingRequests() const = 0; // requests from others; none before they are loaded
    virtual void deleteRequest(const std::string& id) = 0;

    // Sends one request to the network. Without a login it is dropped, and the callback may never be called.
    virtual void api(const std::string& path, Answered, const Value& fields = {}, const std::string& method = "GET") = 0;
    static bool isId(std::string_view text) // check ids with this before using them in a path
    {
        return !text.empty() && text.find_first_not_of("0123456789_") == text.npos;
    }

    // Open the network's own dialogs, with content that the game server has created.
    virtual void publishFeed(const Value& feed) = 0;
    virtual void sendRequest(const Value& request) = 0;
    // Opens any dialog of the network by its name. The network's app on a device only has "feed" and "apprequests", and answers
    // {"success", "canceled", "text"}.
    virtual void ui(const std::string& dialog, const Value& content, Answered done = {}) = 0;

    // The network's shop. It exists only when the game runs on the network's own page.
    virtual void purchase(int32_t /*package*/) { }
    virtual void gift(int32_t /*package*/, const std::string& /*friendId*/) { }
    virtual void redeemGiftCard() { }
    virtual void sendMessage(int32_t /*package*/, const std::string& /*friendId*/) { } // with a link to the package

    virtual void trackPurchase(const std::string& package, double price, const std::string& currency) = 0;
};

}
