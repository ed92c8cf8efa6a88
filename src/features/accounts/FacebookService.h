#pragma once
#include "accounts/BaseFacebookService.h"

namespace device {
class SocialPage;
class Window;
}
namespace model {
class LoginModel;
}
namespace sounds {
class ISoundManager;
}

namespace service {

class IPlayerService;

// Access to the social network through the web page around the game, for builds that run in a browser. The page logs the player
// in, so there is no logout.
class FacebookService : public BaseFacebookService {
public:
    void login() override { }
    void logout() override { }
    bool isLoggedIn() const override { return !_accessToken.empty(); }
    std::string signedRequest() const override { return _signedRequest; }
    void loginWithReadPermissions(const Names& permissions, Callback<bool> success) override;
    void loginWithPublishPermissions(const Names& permissions, Callback<bool> success) override;

    void loadInvitableFriends(Callback<bool, const Friends&> done) override;
    void api(const std::string& path, Answered, const Value& fields = {}, const std::string& method = "GET") override;
    void batchRequest(const Value& requests, Answered done); // several requests at once
    void publishFeed(const Value& feed) override;
    void sendRequest(const Value& request) override;
    void ui(const std::string& dialog, const Value& content, Answered done = {}) override;
    void trackPurchase(const std::string&, double, const std::string&) override { }

    // The network's own shop: buys a package for the player, or for the friend with the id `to` at the network.
    void purchase(int32_t packageId) override;
    void gift(int32_t packageId, const std::string& to) override;
    void redeemGiftCard() override;
    void sendMessage(int32_t packageId, const std::string& to) override;
    void invokeCustomMessageDialog(const std::string& playerId); // sends a birthday gift

protected:
    void postConstruct() override;

private:
    void initialised(const Value& login);
    void ask(const Names& permissions, Callback<bool> success, bool isReported);
    void pay(const char* dialog, const Value& content, int32_t packageId);
    std::string productAddress(int32_t packageId) const;
    std::string newRequestId() const;
    void showPage(); // the network's dialogs appear around the game

    std::string _signedRequest;
    Inject<device::SocialPage> _page;
    Inject<model::LoginModel> _login;
    Inject<IPlayerService> _players;
    InjectOptional<device::Window> _window;
    Inject<sounds::ISoundManager> _sounds;
    InjectOptional<std::string> _appId{"appId"}, _serverUrl{"serverUrl"}, _redirect{"fbCanvasPageURL"};
    Inject<BaseSignal> _success{"fb_login_success"}, _fail{"fb_login_fail"}, _requestSent{"fb_request_sent"},
        _requestCanceled{"fb_request_canceled"}, _feedPosted{"fb_feed_posted"}, _feedCanceled{"fb_feed_canceled"},
        _purchaseCanceled{"fb_purchase_canceled"};
};

}
