#include "data/Json.h"
#include "device/Ads.h"
#include "device/Billing.h"
#include "device/Script.h"
#include "support/game/TestGame.h"

using namespace device;

namespace {

// A player who is logged in, with the simulated store and ad networks.
class Customer : public TestGame {
public:
    explicit Customer(Line line, const TestHome* device = nullptr)
        : TestGame(line, device)
    {
        ask("user/login", {{"kesId", "1001"}});
        auto tell = [this](const char* what) { return _scope.bind([this, what] { _told.emplace_back(what); }); };
        store.purchased.add(tell("purchased"));
        store.purchaseFailed.add(tell("failed"));
        store.alreadyOwned.add(tell("owned"));
        store.restored.add(tell("restored"));
        store.consumed.add(tell("consumed"));
    }

    std::string next() // the store's next message
    {
        waitFor([this] { return !_told.empty(); }, 15);
        std::string all;
        for (const std::string& one : std::exchange(_told, {}))
            all += (all.empty() ? "" : ", ") + one;
        return all;
    }
    Value confirm(const PurchaseDetails& purchase)
    {
        return ask("common/confirmGooglePlayPurchase",
            {{"productId", purchase.id}, {"json", purchase.json}, {"signature", purchase.signature}});
    }
    double balance(const char* currency) { return ask("common/playerData")["player"][currency].toNumber(); }
    void mishap(const std::string& text) { casino().plan().read(json::read(R"({"mishaps": [)" + text + "]}")); }

    Billing& store = injector.get<Billing>();

private:
    Scope _scope;
    std::vector<std::string> _told;
};

class Kits : public testing::TestWithParam<TestGame::Line> { };
INSTANTIATE_TEST_SUITE_P(Lines, Kits, testing::Values(TestGame::InProcess, TestGame::Sockets),
    [](const auto& line) { return line.param == TestGame::Sockets ? "Sockets" : "InProcess"; });

}

TEST_P(Kits, WhatWasBoughtIsCreditedOnce)
{
    Customer game(GetParam());
    game.injector.get<Script>().once("billing.purchase", Value::map({{"answer", "failed"}, {"text", "card refused"}}));
    game.store.purchase("12");
    EXPECT_EQ(game.next(), "failed");
    EXPECT_FALSE(game.store.details("12"));

    game.store.purchase("12");
    EXPECT_EQ(game.next(), "purchased");
    ASSERT_TRUE(game.store.details("12"));
    const PurchaseDetails bought = *game.store.details("12");
    PurchaseDetails forged = bought, dearer = bought;
    forged.json.replace(forged.json.find("\"12\""), 4, "\"13\"");
    forged.id = dearer.id = "13";
    EXPECT_EQ(game.confirm(forged)["status"], "FAIL");
    EXPECT_EQ(game.confirm(dearer)["status"], "FAIL");
    EXPECT_EQ(game.balance("chips"), 20'000);

    const Value answer = game.confirm(bought);
    EXPECT_TRUE(answer["productsPurchased"].has("12"));
    EXPECT_EQ(answer["playerEvents"][0], json::read(R"({"_type": "PurchaseComplete", "productId": 12, "amount": 120000})"));
    EXPECT_EQ(game.balance("chips"), 140'000);
    EXPECT_TRUE(game.confirm(bought)["productsPurchased"].isNone());
    EXPECT_EQ(game.balance("chips"), 140'000);
    game.store.consume("12");
    EXPECT_EQ(game.next(), "consumed");
}

// A paid purchase isn't lost if the store's server or the game stops before it is signed.
TEST_P(Kits, AnInterruptedPurchaseIsCompletedLater)
{
    TestHome device;
    {
        Customer game(GetParam(), &device);
        for (const char* kind : {"Html", "HangUp", "Garbled"}) {
            game.mishap(std::string(R"({"path": "kits/store/sign", "kind": ")") + kind + "\"}");
            game.store.purchase("21");
            EXPECT_EQ(game.next(), "purchased") << kind;
            EXPECT_FALSE(game.store.details("21")) << "the game's server would refuse it";
            game.takeReported();
            game.store.purchase("21");
            EXPECT_EQ(game.next(), "owned");
            EXPECT_TRUE(game.store.details("21")) << kind;
            game.store.consume("21");
            EXPECT_EQ(game.next(), "consumed");
        }
        game.mishap(R"({"path": "kits/store/sign", "kind": "Silence"})");
        const size_t before = game.casino().visits().size();
        game.store.purchase("21");
        ASSERT_TRUE(game.waitFor([&] { return game.casino().visits().size() > before; }));
    } // the player closes the game
    {
        Customer game(GetParam(), &device);
        game.store.restore();
        EXPECT_EQ(game.next(), "restored");
        ASSERT_TRUE(game.store.details("21"));
        EXPECT_TRUE(game.confirm(*game.store.details("21"))["productsPurchased"].has("21"));
        EXPECT_EQ(game.balance("zolts"), 150);
        game.store.consume("21");
        EXPECT_EQ(game.next(), "consumed");
    }
    {
        Customer game(GetParam(), &device);
        game.store.restore();
        EXPECT_EQ(game.next(), "restored");
        EXPECT_FALSE(game.store.details("21"));
    }
    device.write("data/store.json", R"({"21": {"json": "{\"productId\": \"21\"}", "signature": "with an older key"}})");
    Customer game(GetParam(), &device);
    game.store.restore();
    EXPECT_EQ(game.next(), "restored");
    EXPECT_TRUE(game.confirm(*game.store.details("21"))["productsPurchased"].has("21"));
}

TEST_P(Kits, AWatchedFilmIsPaidByTheServerOrNotAtAll)
{
    Customer game(GetParam());
    auto& ads = game.injector.get<Ads>();
    Scope scope;
    std::optional<Reward> reward;
    ads.rewarded.add(scope.bind([&](Reward result) { reward = result; }));
    auto watch = [&](const char* user) {
        reward.reset();
        ads.setUserName(user);
        ads.preloadRewarded();
        game.waitFor([&] { return ads.isRewardedReady(); });
        ads.showRewarded();
        game.waitFor([&] { return reward.has_value(); }, 15);
        return reward;
    };
    EXPECT_EQ(watch("1001"), Reward::Accepted);
    const Value answer = game.ask("common/playerData");
    EXPECT_EQ(
        answer["playerEvents"], json::read(R"([{"_type": "ThirdPartyIncentiveGrant", "currency": "CHIPS", "amount": 500}])"));
    EXPECT_EQ(answer["player"]["chips"], 20'000) << "the event adds its chips to these";
    EXPECT_EQ(watch("nobody"), Reward::Failed);
    game.mishap(R"({"path": "kits/reward", "kind": "Status", "status": 503, "times": 3})");
    EXPECT_EQ(watch("1001"), Reward::Failed);
    EXPECT_EQ(game.balance("chips"), 20'500);
    game.mishap(R"({"path": "kits/reward", "kind": "HangUp"})");
    EXPECT_EQ(watch("1001"), Reward::Accepted) << "asked again";
    game.ask("common/playerData"); // its answer contains the event
    EXPECT_EQ(game.balance("chips"), 21'000) << "and granted once";

    const net::Form wrong[] = {{{"id", "a"}, {"user", "1001"}, {"currency", "GOLD"}, {"amount", "5"}},
        {{"id", "b"}, {"user", "1001"}, {"currency", "CHIPS"}, {"amount", "-5"}},
        {{"id", "c"}, {"user", "1001"}, {"currency", "CHIPS"}, {"amount", "1e9"}},
        {{"user", "1001"}, {"currency", "CHIPS"}, {"amount", "5"}}};
    for (const net::Form& form : wrong)
        EXPECT_EQ(game.send({.address = "https://kits.vesperoll.example/reward", .method = "POST", .body = form})->status, 400);
}

// A new player's device tells its language before the game does.
TEST_P(Kits, FriendsWriteInThePlayersLanguage)
{
    Customer game(GetParam());
    game.casino().guest("1001")->networkId = "700100";
    game.ask("common/requestSent", {{"requestSpecId", "2"}, {"recipients", "700100"}});
    auto letter = [&](const char* locale) {
        const auto answer = game.send({.address = "https://kits.vesperoll.example/social/letters",
            .method = "POST",
            .body = net::Form{{"person", "700100"}, {"locale", locale}}});
        return json::read(answer->body.text())[0]["message"].toText();
    };
    EXPECT_EQ(letter("de"), "Ich habe am Strand ein paar Chips für dich gefunden.");
    EXPECT_EQ(letter("pt"), "Achei algumas fichas para você na praia.");
    game.ask("common/setlocale", {{"locale", "fr"}}); // chosen in the game
    EXPECT_EQ(letter("de"), "J’ai trouvé quelques jetons pour toi sur la plage.");
}
