#pragma once
#include "base/Callback.h"
#include "base/Value.h"
#include "display/Bitmap.h"
#include "records/PlayerIdentity.h"

namespace service {

// The player's social network. What happens there is told by signals:
//     fb_login_success, fb_login_fail    after login(), and when a login from an earlier run is open again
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
    virtual void logout() = 0; // all that is known of the player there is forgotten
    virtual bool isLoggedIn() const = 0; // also while the user's data load
    virtual std::string accessToken() const = 0; // empty: nobody is logged in there
    virtual const Value& user() const = 0; // none until his data are loaded
    std::string userId() const { return user()["id"].textOr(""); }

    // Asks the player for more than the login does. He may log in and still refuse, so look at "/me/permissions" afterwards.
    virtual void loginWithReadPermissions(const Names& permissions, Callback<bool> success) = 0;
    virtual void loginWithPublishPermissions(const Names& permissions, Callback<bool> success) = 0;
    virtual const Names& permissions() const = 0;
    bool hasPermission(std::string_view name) const { return std::ranges::find(permissions(), name) != permissions().end(); }

    virtual void loadFriends() = 0;
    virtual const Value& friends() const = 0; // as the network lists them; none before they are loaded
    virtual void loadInvitableFriends(Callback<bool, const Friends&> done) = 0; // who do not play yet; false: nobody knows
    virtual void loadAppRequests() = 0;
    virtual const Value& pendingRequests() const = 0; // that others have sent; none before they are loaded
    virtual void deleteRequest(const std::string& id) = 0;

    // One request to the network. Without a login there it is dropped, and nobody answers.
    virtual void api(const std::string& path, Answered, const Value& fields = {}, const std::string& method = "GET") = 0;
    static bool isId(std::string_view text) // what may become a path
    {
        return !text.empty() && text.find_first_not_of("0123456789_") == text.npos;
    }

    // The network's own dialogs, with what the game server has built for them.
    virtual void publishFeed(const Value& feed) = 0;
    virtual void sendRequest(const Value& request) = 0;

    // Its dialogs that take money. Only the network's own page has them.
    virtual void purchase(int32_t /*package*/) { }
    virtual void gift(int32_t /*package*/, const std::string& /*friendId*/) { }
    virtual void redeemGiftCard() { }

    virtual void trackPurchase(const std::string& package, double price, const std::string& currency) = 0;
};

}
