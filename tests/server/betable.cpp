#include "app/Features.h"
#include "betable/BetablePlayerModel.h"
#include "betable/BetableRouletteService.h"
#include "betable/BetableSlotsService.h"
#include "betable/Messages.h"
#include "data/Json.h"
#include "machines/SlotsBetResponse.h"
#include "net/Address.h"
#include "net/Frames.h"
#include "support/game/ServerTest.h"

using namespace service;

namespace {

using Told = std::vector<std::string>;

class BetableTest : public ServerTest {
protected:
    BetableTest()
    {
        features::installBetable(kernel);
        kernel.injector.singleton<signals::BetableSlotsBetResponseSignal>();
        kernel.injector.value("https://money.example/", "betableApiUrl");
        kernel.injector.value("slots7", "betableSlotsGameId");
        service = kernel.injector.make<BetableSlotsService>();
        service->setAccessToken("to/ken");
        get<signals::PropertyChangedSignal>("BetablePlayerModelChanged").add(scope.bind([this](const Value& changed) {
            told.push_back(json::write(changed));
        }));
        get<signals::BetableSlotsBetResponseSignal>().add(scope.bind([this](const data::betable::SlotsBetResponse& spin) {
            told.push_back("won " + numberText(spin.payout) + " " + spin.window.at(0).at(1));
        }));
    }
    template <class T> T& get(std::string_view name = {}) { return kernel.injector.get<T>(name); }

    Ref<BetableSlotsService> service;
    Told told;
    Scope scope;
};

}

TEST_F(BetableTest, AccountWalletAndBetsReachTheGame)
{
    server->answer("/1.0/account", says(R"({"id": "p1", "first_name": "Ann", "last_name": "Lee"})"));
    server->answer(
        "/1.0/account/wallet", says(R"({"real": {"balance": "12.5", "currency": "GBP"}, "sandbox": {"balance": 900}})"));
    server->answer("/1.0/games/slots7/bet", says(R"({"payout": 40, "window": [["Seven", "Bar"]]})"));
    auto& player = get<model::BetablePlayerModel>();
    EXPECT_FALSE(isSet(player.realBalance));

    service->getAccount();
    service->getWallet(); // replaces the first request
    kernel.frames(5);
    EXPECT_EQ(told, Told({R"(["realBalance","sandboxBalance"])"}));
    EXPECT_EQ(player.realBalance, 12.5);
    EXPECT_EQ(player.sandboxBalance, 900);
    EXPECT_EQ(player.id, "");

    service->getAccount();
    kernel.frames(5);
    service->bet(12.3, {{0, 1, 2}, {1, 1, 1}}, 5);
    kernel.frames(5);
    EXPECT_EQ(player.id + player.firstName + player.lastName, "p1AnnLee");
    EXPECT_EQ(told, Told({R"(["realBalance","sandboxBalance"])", R"(["id","firstName","lastName"])", "won 40 Bar"}));
    EXPECT_EQ(asked().back(),
        "/1.0/games/slots7/bet?access_token=to%2Fken "
        R"({"wager":"12.30","currency":"GBP","economy":"sandbox","paylines":[[0,1,2],[1,1,1]]})");
    EXPECT_EQ(net::valueOf(server->requests().back().headers, "Content-Type"), "application/json; charset=utf8");
}

TEST_F(BetableTest, FailuresAreReportedOnceAndWithoutTheToken)
{
    const struct {
        net::WireAnswer answer;
        const char* error;
    } cases[] = {
        {fails(503), "Service Unavailable received for https://money.example/1.0/account"},
        {fails(401), "Unauthorized received for https://money.example/1.0/account"},
        {fails(500), "Error calling https://money.example/1.0/account\n\n"},
        {{{.end = net::HttpAnswer::NoConnection}}, "Error calling https://money.example/1.0/account\n\n"},
        {says("[]"), "No answer came from https://money.example/1.0/account"},
    };
    for (const auto& each : cases) {
        server->answer("/1.0/account", each.answer);
        service->getAccount();
        kernel.seconds(5);
        EXPECT_EQ(kernel.takeReported(), Told({each.error}));
    }
    EXPECT_EQ(server->requests().size(), std::size(cases));
    EXPECT_EQ(told, Told());
}

TEST(BetableWager, HasTwoDecimalsAndIsNeverMoreThanTheBet)
{
    const std::pair<double, const char*> cases[] = {{5, "5.00"}, {5.5, "5.50"}, {5.129, "5.12"}, {12.3, "12.30"}, {0.1, "0.10"},
        {7, "7.00"}, {1e-7, "0.00"}, {1234567.899, "1234567.89"}};
    for (auto [amount, text] : cases)
        EXPECT_EQ(BetableSlotsService::wagerText(amount), text);
    for (double amount : {-1.0, unset, 1e21})
        EXPECT_THROW(BetableSlotsService::wagerText(amount), std::invalid_argument);
}

namespace {

// The network is real, but the game's clock only moves when the test steps it.
class RouletteTest : public NetTest {
protected:
    template <class F> void await(F isDone)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!isDone() && std::chrono::steady_clock::now() < end) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            kernel.frames(1, 0);
        }
    }
};

}

TEST_F(RouletteTest, ASessionBringsTheWalletAndIsKeptAlive)
{
    std::string asked;
    std::array<std::string, 5> heardThere;
    std::atomic<size_t> count = 0;
    RawServer server([&](Guest& guest) {
        asked = guest.request();
        guest.say(greeting(asked)
            + frame(Text, R"({"type": "session.create", "seq": 7, "body": {"session_id": "s1", "user_id": "u1"}})"));
        for (std::string& text : heardThere) {
            text = heard(guest);
            if (++count == 1)
                guest.say(frame(Text, R"({"type": "validation_error", "description": "?"})")
                    + frame(Text, R"({"type": "wallet.get", "seq": 8, "body": {"real": {"balance": 3.5}}})"));
            else if (count == 4)
                guest.say(frame(Text, R"({"type": "table.spin", "body": {}})"));
        }
    });
    Online online = use(server.port);
    features::installBetable(kernel);
    kernel.injector.value("wss://money.example/1.0/websocket", "betableSocketUrl");
    auto service = kernel.injector.make<BetableRouletteService>();

    service->connect("to/ken");
    await([&] { return service->wallet(); });
    ASSERT_TRUE(service->wallet());
    EXPECT_TRUE(asked.starts_with("GET /money.example/1.0/websocket?access_token=to%2Fken HTTP/1.1\r\n")) << asked;
    EXPECT_EQ(service->sessionId() + service->userId(), "s1u1");
    EXPECT_EQ(service->wallet()->real->balance, 3.5);

    kernel.seconds(17);
    service->walletGet(); // restarts the countdown to the next request
    kernel.seconds(17);
    kernel.seconds(20);
    await([&] { return count == 4; });
    Told reported;
    await([&] { return !(reported = kernel.takeReported()).empty(); });
    EXPECT_EQ(reported, Told({"Received table.spin seq 0"}));
    service->walletGet();
    await([&] { return count == 5; });

    const struct {
        const char* type;
        int ack;
        Value body;
    } expected[] = {{"wallet.get", 7, nullptr}, {"wallet.get", 8, nullptr}, {"session.keepalive", 8, Value::map()},
        {"session.keepalive", 8, Value::map()}, {"wallet.get", 0, nullptr}};
    std::set<std::string> nonces;
    for (size_t i = 0; i < heardThere.size(); ++i) {
        ASSERT_TRUE(heardThere[i].starts_with("1 ")) << heardThere[i];
        const Value message = json::read(heardThere[i].substr(2));
        EXPECT_EQ(message["type"], expected[i].type);
        EXPECT_EQ(message["ack"], expected[i].ack);
        EXPECT_EQ(message["body"], expected[i].body);
        const double nonce = readNumber(message["nonce"].text());
        EXPECT_TRUE(nonce >= 0 && nonce < 1) << heardThere[i];
        nonces.insert(message["nonce"].toText());
    }
    EXPECT_EQ(nonces.size(), heardThere.size());
}
