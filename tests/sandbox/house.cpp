#include "data/Amf.h"
#include "data/Hash.h"
#include "data/Json.h"
#include "net/WireText.h"
#include "slots/Contest.h"
#include "support/game/TestGame.h"

using house::Mishap;

namespace {

// These tests run with and without real connections.
class House : public testing::TestWithParam<TestGame::Line> {
protected:
    TestGame game{GetParam()};

    void logIn(net::Form who = {{"kesId", "1001"}}) { EXPECT_EQ(game.ask("user/login", std::move(who))["status"], "OK"); }
    std::optional<net::HttpAnswer> get(const std::string& path) { return game.send({.address = TestGame::server + path}); }
};

INSTANTIATE_TEST_SUITE_P(Lines, House, testing::Values(TestGame::InProcess, TestGame::Sockets),
    [](const auto& line) { return line.param == TestGame::Sockets ? "Sockets" : "InProcess"; });

}

TEST_P(House, AnswersTheProbeAndKnowsItsPaths)
{
    const auto probe = get("");
    ASSERT_TRUE(probe);
    EXPECT_EQ(probe->status, 200);
    EXPECT_EQ(probe->body.text(), "ok");

    EXPECT_EQ(get("common/wishes")->status, 404);
    EXPECT_EQ(game.takeFaults(), std::vector<std::string>{"nobody answers GET common/wishes"});
    EXPECT_EQ(get("common/getFriends")->status, 404) << "players post";
    EXPECT_EQ(game.takeFaults().size(), 1u);

    EXPECT_TRUE(game.ask("common/getFriends").isNone()) << "nobody has logged in";
    logIn();
    EXPECT_EQ(game.ask("common/getFriends")["status"], "OK");
    game.session = "of another time";
    EXPECT_TRUE(game.ask("common/getFriends").isNone());
}

// Links that lead out of the game end in a browser.
TEST_P(House, TellsReadersThatNoWebIsHere)
{
    for (const auto& [languages, text] : {std::pair{"nb,nn;q=0.8,en;q=0.5", "spele vidare"}, {"xx, zh-TW;q=0.5", "繼續遊戲"},
             {"de-AT,de;q=0.9", "weiterspielen"}, {"en-US,de;q=0.5", "play on"}, {"", "play on"}}) {
        const auto page = game.send({.address = "https://store.vesperoll.example/<b>?ticket=7",
            .headers = {{"Accept", "text/html,*/*;q=0.8"}, {"Accept-Language", languages}}});
        ASSERT_TRUE(page);
        EXPECT_EQ(page->status, 200);
        EXPECT_NE(page->body.text().find(text), std::string_view::npos) << languages;
        EXPECT_NE(page->body.text().find("store.vesperoll.example/&lt;b></b>"), std::string_view::npos);
    }
}

TEST_P(House, AnswersInTheFormThatIsAskedFor)
{
    logIn();
    const Value plain = game.ask("common/playerData");
    const Value binary = game.ask("common/playerData", {{"responseEncoding", "application/x-amf"}});
    ASSERT_EQ(binary.kind(), Value::Kind::Bytes);
    ByteReader reader(binary.bytes());
    EXPECT_EQ(amf::read(reader), plain);
    EXPECT_EQ(plain["player"]["chips"], 20'000);
    EXPECT_EQ(plain["player"]["inventory"]["MapTicketSpec"]["1"], 3);
}

TEST_P(House, DoesNothingTwice)
{
    logIn();
    const net::Form torch = {{"inventory", "MapTicketSpec"}, {"specId", "1"}, {"currencyType", "ZOL_TS"}, {"rrid", "7"}};
    const Value first = game.ask("common/buyInventory", torch);
    EXPECT_EQ(first["player"]["zolts"], 30);
    EXPECT_EQ(game.ask("common/buyInventory", torch), first);
    net::Form again = torch;
    again.back().second = "8";
    EXPECT_EQ(game.ask("common/buyInventory", again)["player"]["zolts"], 10);
    again.back().second = "9";
    EXPECT_EQ(game.ask("common/buyInventory", again)["status"], "FAIL") << "10 are too few";
    for (int other = 10; other < 100; ++other)
        game.ask("common/checkPlayerEvents", {{"rrid", std::to_string(other)}});
    game.ask("common/buyInventory", torch);
    EXPECT_EQ(game.ask("common/playerData")["player"]["zolts"], 10) << "however late it comes";
}

TEST_P(House, ServesOnlyTheClientThatHasLoggedInLast)
{
    const auto torch = [&](const char* number) {
        return game.ask("common/buyInventory",
            {{"inventory", "MapTicketSpec"}, {"specId", "1"}, {"currencyType", "ZOL_TS"}, {"rrid", number}});
    };
    auto zolts = [&] { return game.casino().guest("1001")->zolts; };
    logIn();
    const std::string first = game.session;
    torch("7");
    EXPECT_EQ(zolts(), 30);

    game.casino().guest("1001")->access.mustLogIn = true;
    EXPECT_TRUE(torch("8").isNone()) << "an unauthorized request";
    logIn();
    torch("7");
    EXPECT_EQ(zolts(), 30) << "the same client repeats it after its new login";
    const std::string phone = game.session, ofPhone = game.casino().guest("1001")->access.contextId;

    game.session = "another device";
    logIn();
    const std::string tablet = std::exchange(game.session, phone), context = game.casino().guest("1001")->access.contextId;
    EXPECT_NE(context, ofPhone);
    game.casino().guest("1001")->tell(Value::map({{"_type", "PlayerEvent"}}));
    for (const std::string& old : {first, phone}) {
        game.session = old;
        const Value refusal = torch("9");
        EXPECT_EQ(refusal["status"], "FAIL");
        EXPECT_EQ(refusal["contextId"], Value(context)) << "this tells the client why";
        EXPECT_FALSE(refusal.has("playerEvents")) << "they are for the other device";
    }
    EXPECT_EQ(zolts(), 30);
    game.session = tablet;
    EXPECT_EQ(torch("7")["status"], "OK") << "it has numbers of its own";
    EXPECT_EQ(zolts(), 10);
}

TEST_P(House, HasMishaps)
{
    logIn();
    using End = net::HttpAnswer::End;
    struct Case {
        const char* mishap;
        std::optional<End> end; // none: no answer at all
        int status;
        std::function<bool(const net::HttpAnswer&)> isRight = [](const auto&) { return true; };
    };
    auto says = [](const char* key, Value value) {
        return [=](const net::HttpAnswer& answer) { return json::read(answer.body.text())[key] == value; };
    };
    auto isUnreadable = [](const net::HttpAnswer& answer) {
        try {
            json::read(answer.body.text());
            return false;
        } catch (const DataError&) {
            return true;
        }
    };
    // With real connections a busy machine steps too few frames during the wait.
    const double slow = GetParam() == TestGame::Sockets ? 0 : 0.1;
    const Case cases[] = {
        {R"("kind": "Status", "status": 503)", End::BadStatus, 503},
        {R"("kind": "Silence")", {}, 0},
        {R"("kind": "HangUp")", End::Broken, 0},
        {R"("kind": "Slow", "seconds": 0.3)", End::Complete, 200, [=](const auto& answer) { return answer.seconds >= slow; }},
        {R"("kind": "Html")", End::Complete, 200, isUnreadable},
        {R"("kind": "Garbled")", End::Complete, 200, isUnreadable},
        {R"("kind": "Short")", End::Complete, 200, isUnreadable},
        {R"("kind": "Holes")", End::Complete, 200, [=](const auto& answer) { return !isUnreadable(answer); }},
        {R"("kind": "Fail", "message": "Too fast", "code": 404)", End::Complete, 200, says("message", "Too fast")},
        {R"("kind": "Reopened")", End::Complete, 200, says("contextId", "opened elsewhere")},
        {R"("kind": "Release")", End::Complete, 200, says("sessionVersion", "1.0.1")},
        {R"("kind": "Banned")", End::Complete, 200, says("banned", true)},
        {R"("kind": "TooOld")", End::Complete, 200, says("minimumVersion", "1000.0.0")},
    };
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.mishap);
        const std::string plan = std::string(R"({"mishaps": [{"path": "common/*", "after": 1, )") + expected.mishap + "}]}";
        game.casino().plan().read(json::read(plan));
        EXPECT_EQ(game.ask("common/playerData")["status"], "OK") << "the first one passes";
        const auto answer = game.send({.address = std::string(TestGame::server) + "common/playerData",
                                          .method = "POST",
                                          .headers = {{"Cookie", "JSESSIONID=" + game.session}}},
            1);
        EXPECT_EQ(answer ? std::optional(answer->end) : std::nullopt, expected.end);
        if (answer && expected.end) {
            EXPECT_TRUE(!expected.status || answer->status == expected.status) << answer->status;
            EXPECT_TRUE(expected.isRight(*answer)) << answer->body.text();
        }
        EXPECT_EQ(game.ask("common/playerData")["status"], "OK") << "it is over";
    }
    EXPECT_EQ(game.ask("common/playerData")["sessionVersion"], "1.0.1") << "a release stays";
}

TEST_P(House, TellsWhatTheNeighboursAreUpTo)
{
    game.casino().plan().read(json::read(R"({"news": [
        {"reward": {"_type": "SocialGiftPendingReward", "sender": {"person": "901"}, "gift": {"rewards": [{"amount": 500}]}}},
        {"after": 86400, "event": {"_type": "DirectMessage"}}]})"));
    logIn();
    const Value answer = game.ask("common/playerData");
    const Value reward = answer["player"]["pendingRewards"][0];
    EXPECT_EQ(reward["sender"]["firstName"], "Marlow");
    const Value claim = Value::map({{"rewardType", reward["_type"]}, {"created", reward["created"]}});
    const net::Form claims = {{"pendindRewardClaims", json::write(Value::list({claim}))}};
    EXPECT_EQ(game.ask("common/acceptReward", claims)[0]["result"], "SUCCESS");
    EXPECT_EQ(game.ask("common/acceptReward", claims)[0]["result"], "FAIL");
    const Value later = game.ask("common/playerData");
    EXPECT_EQ(later["player"]["chips"], 20'500);
    EXPECT_TRUE(later["playerEvents"].isNone()) << "the rest is tomorrow's";
    EXPECT_THROW(game.casino().plan().read(json::read(R"({"news": [{"after": 5}]})")), DataError);
}

TEST(Doorway, TakesPlansOfPeople)
{
    TestGame game(TestGame::Sockets);
    auto plan = [&](std::string text) {
        return game.send({.address = "https://plan/", .method = "POST", .body = Bytes(std::move(text))})->status;
    };
    auto probe = [&] { return game.send({.address = TestGame::server})->status; };
    EXPECT_EQ(plan(R"({"mishaps": [{"path": "", "kind": "Status", "status": 503, "times": -1}]})"), 200);
    EXPECT_EQ(probe(), 503);
    EXPECT_EQ(plan(R"({"mishaps": [{"path": "", "kind": "Thunder"}]})"), 400);
    EXPECT_EQ(plan("{"), 400);
    EXPECT_EQ(probe(), 503);
    EXPECT_EQ(plan("{}"), 200);
    EXPECT_EQ(probe(), 200);
}

TEST(Doorway, TakesPictures)
{
    TestGame game(TestGame::Sockets);
    game.casino().open().profile.uploadKey = "players/a.jpg";
    const std::string picture("\xFF\xD8\r\n--x\0y", 9);
    auto part = [](std::string name, const std::string& content) {
        return "--seam\r\nContent-Disposition: form-data; name=\"" + name + "\"\r\n\r\n" + content + "\r\n";
    };
    const auto answer = game.send({.address = std::string(TestGame::server) + "storage",
        .method = "POST",
        .headers = {{"Content-Type", "multipart/form-data; boundary=seam"}},
        .body = Bytes(part("key", "players/a.jpg") + part("file", picture) + "--seam--\r\n")});
    EXPECT_EQ(answer->status, 204);
    EXPECT_EQ(game.casino().pictures["players/a.jpg"].text(), picture);
    const auto shown = game.send({.address = "https://content1.vesperoll.example/content/players/a.jpg"});
    EXPECT_EQ(net::valueOf(shown->headers, "Content-Type"), "image/jpeg") << "otherwise a browser saves it";
}

TEST_P(House, OpensAnAccountOnlyToItsPlayer)
{
    const auto create = [&](net::Form fields) {
        fields.push_back({"createToken", game.ask("user/requestcreate").toText()});
        return game.ask("user/create", std::move(fields))["kesId"].toText();
    };
    for (const char* address : {"mara", "mara@", "@harbour.example", "mara@harbour", "ma ra@harbour.example", "a@b@c.example"})
        EXPECT_EQ(create({{"email", address}, {"password", "lantern"}}), Value().toText()) << address;
    const std::string locked = create({{"email", "robin@vesperoll.example"}, {"password", "lantern"}}),
                      ofDevice = create({{"name", "Marina"}, {"zazDevice", "phone"}});
    const struct {
        net::Form login;
        bool isIn;
    } cases[] = {
        {{{"kesId", locked}}, false},
        {{{"kesId", locked}, {"kesOtl", "any"}}, false},
        {{{"email", "robin@vesperoll.example"}, {"kesOtl", "any"}}, false},
        {{{"email", "robin@vesperoll.example"}, {"kesPw", ""}}, false},
        {{{"kesId", locked}, {"kesPw", "lantern"}}, true},
        {{{"kesId", ofDevice}, {"kesPw", ""}}, false},
        {{{"kesId", ofDevice}, {"zazDevice", "tablet"}}, false},
        {{{"kesId", ofDevice}}, false},
        {{{"kesId", ofDevice}, {"zazDevice", "phone"}}, true},
    };
    for (const auto& each : cases) {
        game.session.clear();
        EXPECT_EQ(game.ask("user/login", each.login)["status"].text(), each.isIn ? "OK" : "FAIL") << net::formText(each.login);
    }

    // An account without a device belongs to the first device that logs in, with or without a token.
    game.casino().guest(ofDevice)->access.device.clear();
    game.ask("user/login", {{"kesId", ofDevice}, {"zazDevice", "phone"}});
    game.casino().guest(ofDevice)->access.device.clear();
    const std::string token = game.ask("user/requestotl").toText();
    EXPECT_EQ(game.ask("user/login", {{"kesId", ofDevice}, {"kesOtl", token}, {"zazDevice", "phone"}})["status"], "OK");
    EXPECT_EQ(game.ask("user/login", {{"kesId", ofDevice}, {"zazDevice", "tablet"}})["status"], "FAIL");

    // Who plays on two devices in turn gives the password once on each, also after logging in on both at the same time.
    std::map<std::string, std::string> sessions, tokens;
    for (const char* device : {"phone", "tablet"}) {
        game.session.clear();
        game.ask("user/login", {{"kesId", locked}, {"kesPw", "lantern"}, {"zazDevice", device}});
        sessions[device] = game.session;
    }
    for (const auto& [device, session] : sessions) {
        game.session = session;
        tokens[device] = game.ask("user/requestotl").toText();
    }
    for (const auto& [device, secret] : tokens)
        EXPECT_EQ(game.ask("user/login", {{"kesId", locked}, {"kesOtl", secret}, {"zazDevice", device}})["status"], "OK");
    EXPECT_EQ(
        game.ask("user/login", {{"kesId", locked}, {"kesOtl", tokens["phone"]}, {"zazDevice", "tablet"}})["status"], "FAIL");
}

// The server only credits gifts that it has stored itself, whatever the client sends.
TEST_P(House, GivesNothingThatNobodyHasSent)
{
    logIn();
    house::Guest& guest = *game.casino().guest("1001");
    const double chips = guest.chips;
    const std::string letter = "house." + hash::base64(Bytes(std::string(R"({"specId": 2, "senderId": "700101", "r": []})")));
    const std::string request = json::write(Value::list({Value::map({{"id", "1_2"}, {"data", letter}})}));
    EXPECT_EQ(game.ask("common/acceptRequest", {{"requests", request}})["acceptList"][0]["result"], "FAIL");
    game.ask("async/feed/12?code=1001");
    game.ask("async/anything");
    EXPECT_EQ(guest.chips, chips);

    guest.networkId = "700100"; // a ticket from a friend
    game.ask("common/requestSent", {{"requestSpecId", "22"}, {"recipients", guest.networkId}});
    ASSERT_EQ(guest.friends.letters.size(), 1u);
    const double tickets = guest.entryTokens;
    for (int time = 0; time < 2; ++time)
        game.ask("common/acceptRequest", {{"requests", json::write(Value::list({guest.friends.letters[0]}))}});
    EXPECT_EQ(guest.entryTokens, tickets + 1);

    house::Guest& broke = game.casino().open(); // whoever helps this friend finds some chips, too
    broke.friends.feedsSent[13] = 1;
    const double before = guest.chips;
    for (int time = 0; time < 2; ++time)
        game.ask("async/feed/13?code=" + broke.id);
    EXPECT_EQ(guest.chips, before + 2000);
    EXPECT_EQ(broke.inbox.rewards.size(), 1u);

    const Value contest = game.ask("slots/getSlotsTournamentTheme");
    game.ask("slots/sitAtTournament", {{"specId", contest["specId"].toText()}});
    guest.slots.contest->playOn(contest["startTime"].toNumber() + 1);
    for (const net::Form& claim : {net::Form{{"begObject", "77"}}, net::Form{{"pendindRewardClaim", "{}"}}, net::Form{}})
        game.ask("common/claimTournamentBounty", claim);
    EXPECT_TRUE(guest.slots.contest->isRunning());
    EXPECT_EQ(guest.slots.contest->chips(guest), house::Contest::startingChips);
}

// The server's clock runs evenly even if the computer's clock is changed, because bets may be running.
TEST_P(House, HasATimeOfItsOwn)
{
    constexpr double hour = 3'600'000;
    logIn();
    for (const double leap : {-hour, 2 * hour}) {
        const double before = game.casino().now();
        game.startsAt.milliseconds += leap;
        game.step(1);
        EXPECT_NEAR(game.casino().now(), before + 1000, 1);
    }
    logIn();
    EXPECT_NEAR(game.casino().now(), game.time.epochMilliseconds(), 1) << "a login follows the calendar";
}

TEST_P(House, KnowsItsGuestsAndTakesInThoseOfEarlierDays)
{
    EXPECT_EQ(game.ask("user/create", {{"createToken", ""}, {"name", "Robin"}})["status"], "FAIL");
    const Value token = game.ask("user/requestcreate");
    EXPECT_EQ(token.text().size(), 32u);
    game.ask("user/requestcreate"); // by another player, who creates an account at the same time
    const net::Form account = {{"createToken", token.toText()}, {"name", "Robin Ö & Co"}, {"email", "robin@vesperoll.example "},
        {"password", "lantern+1"}};
    const Value created = game.ask("user/create?zaz_source=android", account);
    const std::string id = created["kesId"].toText();
    EXPECT_EQ(id, "1001") << "keyboards add blanks";
    EXPECT_EQ(game.ask("user/create", account)["kesId"], id) << "the first answer may have got lost";
    net::Form stranger = account;
    stranger.back().second = "anything";
    EXPECT_EQ(game.ask("user/create", stranger)["status"], "FAIL") << "the e-mail address is taken";

    auto logIn = [&](net::Form secrets) { return game.ask("user/login", std::move(secrets)); };
    const Value login = logIn({{"email", "robin@vesperoll.example "}, {"kesPw", "lantern+1"}});
    EXPECT_EQ(login["userId"], id);
    EXPECT_EQ(login["newUser"], true);
    EXPECT_FALSE(game.session.empty());
    EXPECT_EQ(game.ask("common/playerData")["player"]["chips"], 22'000) << "as the login has promised";
    game.ask("common/emailoptout", {{"optout", "false"}});
    EXPECT_EQ(game.ask("common/playerData")["emailOptedIn"], true);
    EXPECT_EQ(logIn({{"email", "robin@vesperoll.example"}, {"kesPw", "lantern"}})["status"], "FAIL");
    EXPECT_EQ(logIn({{"email", "nobody@vesperoll.example"}, {"kesPw", "lantern+1"}})["status"], "FAIL");

    const std::string oneTime = game.ask("user/requestotl").toText();
    EXPECT_EQ(logIn({{"kesId", id}, {"kesOtl", "guessed"}})["status"], "FAIL");
    const Value second = logIn({{"kesId", id}, {"kesOtl", oneTime}});
    EXPECT_EQ(second["newUser"], false);
    EXPECT_EQ(second["contextId"], login["contextId"]) << "the same client";
    game.ask("user/requestotl");
    EXPECT_EQ(logIn({{"kesId", id}, {"kesOtl", oneTime}})["userId"], id) << "the new token got lost on its way";
    const std::string next = game.ask("user/requestotl").toText();
    EXPECT_EQ(logIn({{"kesId", id}, {"kesOtl", next}})["userId"], id);
    EXPECT_EQ(logIn({{"kesId", id}, {"kesOtl", oneTime}})["status"], "FAIL");
    EXPECT_EQ(game.ask("common/playerData")["player"]["identity"]["fullName"], "Robin Ö & Co");

    EXPECT_EQ(game.ask("common/getFriends")["onlineFriends"].size(), 0u) << "the network brings them";
    EXPECT_EQ(logIn({{"authToken", "person-700101"}, {"facebookId", "700100"}})["status"], "FAIL") << "somebody else's";
    const Value social = logIn({{"authToken", "person-700100"}, {"facebookId", "700100"}});
    EXPECT_EQ(social["player"]["identity"]["firstName"], "Robin");
    EXPECT_EQ(social["player"]["chips"], 25'000);
    EXPECT_TRUE(game.ask("common/getFriends").isNone()) << "the game sends them first";
    game.ask("common/emailoptout", {{"optout", "false"}});
    game.casino().guest(social["userId"].text())->spending.add(9.99, game.casino().now());
    const Value socialAgain = logIn({{"authToken", "person-700100"}, {"facebookId", "700100"}});
    EXPECT_EQ(socialAgain["emailOptedIn"], true);
    EXPECT_EQ(socialAgain["totalPurchasedToday"], 9.99) << "counts towards the limit that the guest has set";

    game.reopenHouse();
    EXPECT_TRUE(game.ask("common/playerData").isNone()) << "a session of an earlier run";
    EXPECT_EQ(game.ask("user/status", {{"kesId", id}})["userStatus"], "ACTIVE");
    EXPECT_EQ(logIn({{"kesId", id}, {"kesOtl", oneTime}})["userId"], id);
    EXPECT_EQ(game.ask("common/playerData")["player"]["identity"]["userId"], id);
}
