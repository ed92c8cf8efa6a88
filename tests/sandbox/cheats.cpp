#include "GuestBook.h"
#include "data/Json.h"
#include "slots/Contest.h"
#include "support/game/TestGame.h"

// Whoever changes the client gains nothing by it, and harms nobody.
namespace {

class Cheats : public testing::Test {
protected:
    Cheats() { game.ask("user/login", {{"authToken", "person-700100"}, {"facebookId", "700100"}}); }

    house::Guest& guest() { return *game.casino().guest("1001"); }
    std::string lastReward()
    {
        const Value& reward = guest().inbox.rewards.back();
        return json::write(Value::map({{"rewardType", reward["_type"]}, {"created", reward["created"]}}));
    }

    TestGame game;
};

}

TEST_F(Cheats, EarnNothing)
{
    const std::string teller = game.casino().open().id;
    game.casino().guest(teller)->friends.feedsSent[28] = 1;
    const struct {
        const char* what;
        std::vector<std::pair<std::string, net::Form>> requests; // all are sent ten times
        double most; // chips that an honest player gets for them
    } cases[] = {
        {"a post, claimed in other spellings", {{"async/feed/28?code=" + teller, {}}, {"async/other/028?code=" + teller, {}}},
            2000},
        {"pictures that are none",
            {{"profilepic/upload", {{"profileUrl", ""}}}, {"profilepic/upload", {{"profileUrl", "a.jpg"}}}}, 0},
        {"a bet below nothing", {{"keno/draw", {{"specId", "2100"}, {"picks", "1,2"}, {"wager", "-1000"}}}}, 0},
        {"visits without a spin",
            {{"slots/sit?specId=4101", {}}, {"slots/sit?specId=4101", {}}, {"common/social/sendGift", {{"giftOfferId", "1001"}}}},
            0},
    };
    for (const auto& [what, requests, most] : cases) {
        const double before = guest().chips;
        for (int time = 0; time < 10; ++time) {
            for (const auto& [path, form] : requests)
                game.ask(path, form);
        }
        EXPECT_EQ(guest().chips, before + most) << what;
        EXPECT_TRUE(guest().gifts.sent.empty()) << what;
    }

    constexpr int round = 41; // for three quarters of the price
    const Value recipients = Value::list({Value::map({{"userId", "903"}}), Value::map({{"userId", "904"}})});
    guest().gifts.offers[1] = Value::map(
        {{"id", 1}, {"specId", round}, {"recipients", recipients}, {"rewards", Value::list({Value::map({{"specId", 501}})})}});
    guest().chips = 2 * 375 - 1;
    EXPECT_EQ(game.ask("common/social/sendGift", {{"giftOfferId", "1"}})["status"], "FAIL") << "too few chips for the round";
    EXPECT_TRUE(guest().gifts.sent.empty());

    game.ask("common/requestSent", {{"requestSpecId", "23"}, {"recipients", "700103,700103,700103"}});
    game.ask("common/requestSent", {{"requestSpecId", "23"}, {"recipients", "700103"}});
    EXPECT_EQ(guest().friends.letters.size(), 1u) << "a friend is asked for chips once a day";
}

TEST_F(Cheats, TurnTheWheelOnce)
{
    ASSERT_TRUE(game.ask("common/vipPrizeWheel").has("wedgeIndex"));
    game.ask("common/rejectReward", {{"pendingRewards", "[" + lastReward() + "]"}});
    EXPECT_EQ(game.ask("common/vipPrizeWheel")["status"], "FAIL") << "a better prize";
}

TEST_F(Cheats, GetNoTournamentChipsForWorthlessThings)
{
    const Value next = game.ask("slots/getSlotsTournamentTheme");
    guest().xp = 1e6;
    game.ask("slots/sitAtTournament", {{"specId", next["specId"].toText()}});
    ASSERT_TRUE(guest().slots.contest);
    guest().slots.contest->playOn(next["startTime"].toNumber() + 1);
    ASSERT_TRUE(guest().slots.contest->isRunning());
    game.ask("common/appLink", {{"appLink", R"({"target_url": "vesperoll://map"})"}});
    game.ask("common/claimTournamentBounty", {{"pendindRewardClaim", lastReward()}});
    guest().gifts.offers[1001] = Value::map({{"recipients", Value::list()}}); // to give something to friends
    game.ask("common/claimTournamentBounty", {{"begObject", "1001"}});
    EXPECT_EQ(guest().slots.contest->chips(guest()), house::Contest::startingChips);

    guest().gifts.offers[1002] = Value::map(); // a friend asks for something
    const auto chipsForPlea = [&] {
        const double before = guest().slots.contest->chips(guest());
        game.ask("common/claimTournamentBounty", {{"begObject", "1002"}});
        return guest().slots.contest->chips(guest()) - before;
    };
    EXPECT_GT(chipsForPlea(), 0);
    EXPECT_EQ(chipsForPlea(), 0) << "the friend has it already";
}

TEST_F(Cheats, WinNoFreeSpinsAtAHigherBet)
{
    const Value seat = game.ask("slots/sit?specId=4101"), bets = seat["validLineBets"];
    const std::string lines = json::write(game.casino().shelf().spec("SlotMachineSpec", 4101)["paylines"]);
    Value spin;
    for (const Value& bet : {bets[bets.size() - 1], bets[0]}) {
        game.casino().plan().spin(house::Wish::freeSpins());
        spin = game.ask("slots/dospin", {{"wager", bet.toText()}, {"lines", lines}})["spin"];
        ASSERT_GT(spin["freeSpinsAwarded"].toNumber(), 0);
    }
    EXPECT_EQ(spin["freeSpinWager"], bets[0]);
}

TEST_F(Cheats, SitOnlyWhereTheyMay)
{
    constexpr const char *forBeginners = "301", *forExperts = "324";
    const std::string table = game.ask("poker/newtable", {{"specId", forExperts}})["game"]["id"].toText();
    EXPECT_EQ(game.ask("poker/sit", {{"tableId", table}, {"specId", forBeginners}})["status"], "FAIL");
}

TEST_F(Cheats, HarmNobody)
{
    const std::string victim = game.casino().open().id, session = game.session;
    constexpr size_t manyBytes = 1'000'000, fewBytes = 200'000;

    std::string deep = "1"; // can be read, but not be written within other values
    for (int depth = 0; depth < 253; ++depth)
        deep = R"({"a":)" + deep + "}";
    game.ask("common/saveSettings", {{"settings", deep}});
    game.ask("common/appLink", {{"appLink", R"({"target_url": "x", "more": )" + deep + "}"}});
    EXPECT_EQ(game.takeFaults().size(), 1u);
    EXPECT_NO_THROW(house::GuestBook::text(game.casino())) << "nobody's account could be stored";

    for (int line = 0; line < 200; ++line)
        game.ask("common/social/directMessage", {{"kesId", victim}, {"message", std::string(2000, 'x')}});
    EXPECT_LT(json::write(game.casino().guest(victim)->takeEvents()).size(), fewBytes) << "the client has to read all that";

    const Value token = game.ask("user/requestcreate");
    const Value account = game.ask("user/create", {{"createToken", token.toText()}, {"name", std::string(manyBytes, 'x')}});
    EXPECT_LT(game.casino().guest(account["kesId"].text())->name.size(), fewBytes);
    EXPECT_LT(game.casino().visits().back().fields.size(), fewBytes);

    game.session = "another device";
    EXPECT_EQ(game.ask("user/login", {{"kesId", "901"}})["status"], "FAIL") << "this is a neighbour";
}
