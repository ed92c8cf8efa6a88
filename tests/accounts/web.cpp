#include "PlayerTest.h"
#include "accounts/FacebookService.h"
#include "accounts/NullFacebookService.h"
#include "app/Features.h"
#include "data/Json.h"
#include "device/SocialPage.h"
#include "records/PlayerEvents.h"
#include "server/CookieModel.h"

namespace {

// The web page around the game. It gives the test's answers and records its calls.
struct Page : device::SocialPage {
    void initialise(const std::string&, const Value& options, Answered login) override { answer("initialise", options, login); }
    void login(const Value& options, Answered done) override { answer("login", options, done); }
    void graph(const std::string& path, const Value& fields, const std::string& method, Answered done) override
    {
        answer(method + " " + path, fields, done);
    }
    void batch(const Value& requests, Answered done) override { answer("batch", requests, done); }
    void dialog(const std::string& name, const Value& content, Answered done) override { answer(name, content, done); }

    void answer(const std::string& question, const Value& content, const Answered& done)
    {
        asked[question] = content;
        if (const auto says = answers.find(question); says != answers.end() && done)
            later(says->second.second, [done, value = json::read(says->second.first)] { done(value); });
    }
    std::map<std::string, Value> asked;
    std::map<std::string, std::pair<const char*, double>> answers = {{"initialise", {R"({"accessToken": "t"})", 0}},
        {"GET /me", {R"({"id": "1", "name": "Ada Byron", "first_name": "Ada"})", 0.1}},
        {"GET me/permissions", {R"([{"permission": "user_friends", "status": "granted"}])", 0.1}},
        {"GET me/friends", {R"([{"id": "2", "name": "Bo"}])", 0.1}},
        {"GET /me/invitable_friends", {R"([{"id": "3", "name": "Cy de Lune"}, {"name": "nobody"}])", 0.1}}};
};

struct Cookies : model::CookieModel {
    Cookies()
        : CookieModel("web")
    {
    }
};

struct WebTest : PlayerTest {
    WebTest()
    {
        kernel.injector.singleton<Page>();
        kernel.injector.bind<device::SocialPage, Page>();
        kernel.injector.bind<model::ICookieModel, Cookies>();
        kernel.injector.singleton<service::FacebookService>();
        kernel.injector.value("99", "appId");
        for (const char* name : {"fb_login_success", "fb_feed_posted", "fb_feed_canceled", "fb_request_sent",
                 "fb_request_canceled", "fb_friends_loaded"})
            watch(kernel.injector.get<BaseSignal>(name));
        network().isLoggedIn();
        kernel.seconds(1);
    }
    Page& page() { return get<Page>(); }
    service::FacebookService& network() { return get<service::FacebookService>(); }
};

}

TEST_F(WebTest, ThePageLogsThePlayerIn)
{
    EXPECT_TRUE(network().isLoggedIn());
    EXPECT_EQ(network().userId(), "1");
    EXPECT_EQ(player.name(), "Ada Byron");
    EXPECT_EQ(takeHeard(), (std::vector<std::string>{"fb_login_success", "fb_friends_loaded"}));
    EXPECT_EQ(page().asked["initialise"]["version"], Value("v2.3"));
    service::IFacebookService::Friends invitable;
    network().loadInvitableFriends(scope.bind([&](bool, const service::IFacebookService::Friends& found) { invitable = found; }));
    kernel.seconds(0.2);
    ASSERT_EQ(invitable.size(), 1u);
    EXPECT_EQ(invitable[0]->lastName, "Lune");

    // The next start doesn't ask for the player's data and friends again, unless somebody else has logged in.
    for (const char* token : {"t", "another"}) {
        page().asked.clear();
        page().answers["initialise"].first = token[0] == 't' ? R"({"accessToken": "t"})" : R"({"accessToken": "another"})";
        const auto next = kernel.injector.make<service::FacebookService>();
        kernel.seconds(1);
        EXPECT_EQ(next->userId(), "1") << token;
        EXPECT_EQ(next->friends().size(), 1u) << token;
        EXPECT_EQ(page().asked.contains("GET /me") && page().asked.contains("GET me/friends"), token[0] != 't') << token;
    }
}

TEST_F(PlayerTest, ABuildWithoutTheNetworkSaysSo)
{
    watch(kernel.injector.get<BaseSignal>("fb_login_fail"));
    const auto made = kernel.injector.make<service::DesktopFacebookService>();
    service::IFacebookService& network = *made;
    std::vector<std::string> told;
    network.api("me", scope.bind([&](const Value& answer) { told.push_back(answer["error"].toText()); }));
    network.loginWithReadPermissions({}, scope.bind([&](bool isGranted) { told.push_back(isGranted ? "yes" : "no"); }));
    EXPECT_TRUE(told.empty());
    kernel.seconds(0.1);
    EXPECT_EQ(told, (std::vector<std::string>{"No Facebook Service present", "no"}));
    EXPECT_EQ(takeHeard(), std::vector<std::string>{"fb_login_fail"});
}

TEST_F(WebTest, DialogsEndOneWayOrTheOther)
{
    takeHeard();
    const Value feed = Value::map({{"specId", 13}}), request = Value::map({{"specId", 2}, {"to", Value::list({"2"})}});
    page().answers["feed"] = {R"({"post_id": "1_1"})", 0.1};
    network().publishFeed(feed);
    kernel.seconds(0.2);
    page().answers["feed"] = {"null", 0.1};
    network().publishFeed(feed);
    network().publishFeed({});
    network().sendRequest(Value::map({{"specId", 2}}));
    kernel.seconds(0.2);
    page().answers["apprequests"] = {R"({"request": "7"})", 6}; // after the client's timeout
    network().sendRequest(request);
    kernel.seconds(7);
    EXPECT_EQ(takeHeard(),
        (std::vector<std::string>{"fb_feed_posted 13", "fb_feed_canceled 0", "fb_request_canceled 2", "fb_feed_canceled 13",
            "fb_request_canceled 2", "fb_request_sent 2,2"}));
}

TEST_F(WebTest, TheNetworkSellsPackages)
{
    std::vector<int32_t> canceled;
    kernel.injector.get<BaseSignal>("fb_purchase_canceled")
        .add(scope.bind(
            [&](const dataModel::event::playerEvents::PurchaseComplete& purchase) { canceled.push_back(purchase.productId); }));
    get<model::LoginModel>().userId = "1";
    page().answers["pay"] = {R"({"status": "completed", "request": "r"})", 0.1};
    network().purchase(12);
    kernel.seconds(1.5);
    EXPECT_TRUE(takeAsked().empty());
    kernel.seconds(0.5);
    EXPECT_EQ(takeAsked().size(), 1u) << "the player's new record";
    EXPECT_TRUE(page().asked["pay"]["product"].text().ends_with("products/12"));
    page().answers["pay"] = {R"({"status": "failed"})", 0.1};
    network().purchase(12);
    network().redeemGiftCard();
    page().answers["gift"] = {"null", 0.1};
    network().gift(13, "2");
    network().sendMessage(14, "2");
    kernel.seconds(1);
    EXPECT_EQ(canceled, (std::vector<int32_t>{12, 0, 13}));
    EXPECT_EQ(page().asked["send"]["to"], Value("2"));
}
