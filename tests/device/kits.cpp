#include "data/Json.h"
#include "device/Ads.h"
#include "device/Attribution.h"
#include "device/Billing.h"
#include "device/OfferWall.h"
#include "device/Panels.h"
#include "device/Push.h"
#include "device/Script.h"
#include "device/SocialNetwork.h"
#include "net/Net.h"
#include "net/scripted/ScriptedTransport.h"
#include "support/TestDevice.h"

using namespace device;

namespace {

using Told = std::vector<std::string>;

class KitsTest : public TestDevice {
protected:
    Script& script = get<Script>();
    Scope scope;
    Told told;

    auto tell(std::string what)
    {
        return scope.bind([this, what] { told.push_back(what); });
    }
    Told after(double seconds)
    {
        kernel.seconds(seconds);
        return std::exchange(told, {});
    }
};

std::string spelled(AdDisplay display)
{
    return display == AdDisplay::Displayed ? "displayed" : "hidden";
}

}

TEST_F(KitsTest, TheStartGetsAnEndFromEach)
{
    get<Attribution>().campaign.add(scope.bind([this](const std::string& campaign) { told.push_back("campaign " + campaign); }));
    get<Attribution>().start({.token = "abc"});
    get<SocialNetwork>().initialise("123", tell("social network"));
    get<Billing>().ready.add(tell("store"));
    get<Billing>().start("key");
    get<Ads>().loaded.add(tell("video"));
    get<Ads>().start("key");
    get<Ads>().preloadRewarded();
    get<Push>().registered.add(tell("push"));
    EXPECT_EQ(get<Push>().registerDevice("42"), "");
    EXPECT_EQ(told, Told());
    EXPECT_EQ(after(0.1), Told({"social network", "store", "video", "push"}));
    EXPECT_EQ(after(2), Told({"campaign "}));
    EXPECT_TRUE(get<Push>().registerDevice("42").starts_with("registrationID:"));
    EXPECT_EQ(get<Push>().pendingPayload(), "false");
    Told acts;
    for (const Script::Entry& entry : script.journal())
        acts.push_back(entry.act);
    EXPECT_EQ(acts,
        Told({"attribution.start", "social.initialise", "billing.start", "ads.start", "ads.preload", "push.register",
            "push.register"}));
}

TEST_F(KitsTest, WhatWasPaidIsFoundAgainUntilItIsConsumed)
{
    auto watch = [this](Billing& billing) {
        billing.purchased.add(tell("purchased"));
        billing.alreadyOwned.add(scope.bind([this](const std::string& product) { told.push_back("owned " + product); }));
        billing.purchaseFailed.add(scope.bind([this](const std::string& why) { told.push_back("failed " + why); }));
        billing.consumed.add(tell("consumed"));
        billing.consumeFailed.add(tell("not consumed"));
    };
    watch(get<Billing>());
    script.once("billing.purchase", Value::map({{"answer", "failed"}, {"text", "card refused"}}));
    get<Billing>().purchase("12");
    EXPECT_EQ(after(0.1), Told({"failed card refused"}));
    get<Billing>().purchase("12");
    EXPECT_EQ(after(0.1), Told({"purchased"}));

    restart();
    Billing& billing = get<Billing>();
    watch(billing);
    std::optional<PurchaseDetails> details = billing.details("12");
    ASSERT_TRUE(details);
    EXPECT_EQ(json::read(details->json)["productId"].toText(), "12");
    billing.purchase("12");
    billing.consume("12");
    EXPECT_EQ(after(0.1), Told({"owned 12", "consumed"}));
    EXPECT_FALSE(billing.details("12"));
    billing.consume("12");
    EXPECT_EQ(after(0.1), Told({"not consumed"}));
}

TEST_F(KitsTest, AnAdAlwaysEnds)
{
    Ads& ads = get<Ads>();
    ads.display.add(scope.bind([this](AdKind, AdDisplay display) { told.push_back(spelled(display)); }));
    ads.rewarded.add(scope.bind([this](Reward reward, const std::string& currency, double amount) {
        told.push_back(std::to_string(int(reward)) + " " + currency + " " + std::to_string(int(amount)));
    }));
    ads.showInterstitial();
    EXPECT_EQ(after(0.1), Told({"displayed"}));
    EXPECT_EQ(after(1), Told({"hidden"}));
    script.once("ads.interstitial", outcome("nothing"));
    ads.showInterstitial();
    ads.showRewarded();
    EXPECT_EQ(after(0.1), Told({"hidden", "hidden"})) << "no ad, and none preloaded";
    ads.preloadRewarded();
    after(0.1);
    EXPECT_TRUE(ads.isRewardedReady());
    ads.showRewarded();
    EXPECT_EQ(after(1.1), Told({"displayed", "0 CHIPS 500", "hidden"}));

    script.askPlayer(&get<Panels>());
    ads.preloadRewarded();
    after(0.1);
    ads.showRewarded();
    after(2);
    get<Panels>().pressEscape();
    EXPECT_EQ(after(0.1), Told({std::to_string(int(Reward::Declined)) + " CHIPS 0", "hidden"}));
}

TEST_F(KitsTest, OnlyTheKitsServersSignAndGrant)
{
    home.write("app/application.json", R"({"domain": "vesperoll.example"})");
    restart();
    auto wire = std::make_unique<net::ScriptedTransport>(kernel);
    net::ScriptedTransport& server = *wire;
    server.answer("/store/sign", {{.status = 200, .body = Bytes(R"({"signature": "abc"})")}});
    server.answer("/reward", {{.status = 200}});
    net::installNet(kernel, std::move(wire));

    Billing& billing = get<Billing>();
    billing.purchase("12");
    after(0.1);
    ASSERT_TRUE(billing.details("12"));
    EXPECT_EQ(billing.details("12")->signature, "abc");
    get<Ads>().setUserName("7");
    get<Ads>().preloadRewarded();
    after(0.1);
    get<Ads>().showRewarded();
    after(1.1);
    ASSERT_EQ(server.requests().size(), 2u);
    EXPECT_EQ(server.requests()[1].address.text, "https://kits.vesperoll.example/reward");
    EXPECT_TRUE(server.requests()[1].body.text().ends_with("&user=7&currency=CHIPS&amount=500"));
}

TEST_F(KitsTest, TheSocialNetworkKnowsItsPeople)
{
    home.write("app/sandbox/social.json", R"({"people": [
        {"id": "1", "name": "Ada Byron", "first_name": "Ada", "email": "a@x.example", "picture": "https://x.example/1.png"},
        {"id": "2", "name": "Bo", "installed": true, "friend": true},
        {"id": "3", "name": "Cy", "picture": "https://x.example/3.png", "friend": true}],
        "requests": [{"id": "77_1", "from": "2", "message": {"ar": "?", "en": "Chips!"}, "data": "{}"}]})");
    SocialNetwork& network = get<SocialNetwork>();
    auto ended = scope.bind([this](bool success, bool canceled, const std::string& error) {
        told.push_back(success ? "success" : canceled ? "canceled" : error);
    });
    auto graph = [&](const std::string& path, const Value& fields = {}, const std::string& method = "GET") {
        Value answer;
        network.graph(path, fields, method, scope.bind([&](const Value& given) { answer = given; }));
        kernel.frames(2);
        return json::write(answer);
    };
    EXPECT_NE(graph("me").find("error"), std::string::npos);
    network.login(SocialNetwork::Read, {"email"}, ended);
    script.once("social.login", Value::map({{"answer", "failed"}, {"text", "APPLICATION_TURNED_OFF"}}));
    network.login(SocialNetwork::Read, {"email"}, ended);
    script.once("social.login", Value::map({{"answer", "success"}, {"person", "1"}}));
    network.login(SocialNetwork::Read, {"email", "user_friends"}, ended);
    EXPECT_EQ(after(0.1), Told({"canceled", "APPLICATION_TURNED_OFF", "success"}));

    EXPECT_NE(graph("me/apprequests").find(R"("message":"Chips!")"), std::string::npos) << "in the language of the device";
    struct Case {
        const char *path, *method, *answer;
    };
    for (const Case& one :
        {Case{"/me", "GET", R"({"id":"1","name":"Ada Byron"})"}, {"me/friends", "GET", R"({"data":[{"id":"2","name":"Bo"}]})"},
            {"/me/invitable_friends", "GET",
                R"({"data":[{"id":"3","name":"Cy","picture":{"data":{"url":"https://x.example/3.png"}}}]})"},
            {"me/permissions", "GET",
                R"({"data":[{"permission":"email","status":"granted"},{"permission":"user_friends","status":"granted"}]})"},
            {"me/vesperoll:win", "POST", R"({"id":"1_1"})"}, {"77_1", "DELETE", R"({"success":true})"},
            {"me/apprequests", "GET", R"({"data":[]})"}})
        EXPECT_EQ(graph(one.path, {}, one.method), one.answer) << one.path;
    EXPECT_EQ(graph("me", Value::map({{"fields", "id,first_name,picture,installed"}})),
        R"({"id":"1","first_name":"Ada","picture":{"data":{"url":"https://x.example/1.png"}}})");
    EXPECT_NE(graph("me/unknown").find(R"("code":100)"), std::string::npos);

    restart();
    EXPECT_TRUE(get<SocialNetwork>().accessToken()) << "the login is kept";
    get<SocialNetwork>().logout();
    EXPECT_FALSE(get<SocialNetwork>().accessToken());
}

TEST_F(KitsTest, TheWallClosesAndNoticesOpenTheGame)
{
    get<OfferWall>().closed.add(tell("closed"));
    get<OfferWall>().setUser("7:C");
    get<OfferWall>().open("Chips");
    EXPECT_EQ(after(0.5), Told());
    EXPECT_EQ(after(0.6), Told({"closed"}));
    get<Push>().message.add(scope.bind([this](const std::string& text) { told.push_back(text); }));
    script.raise("push.message", Value::map({{"text", "Free spins!"}}));
    EXPECT_EQ(after(0.1), Told({"Free spins!"}));
}
