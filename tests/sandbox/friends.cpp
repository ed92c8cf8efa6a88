#include "base/Numbers.h"
#include "data/Json.h"
#include "support/game/TestGame.h"

namespace {

// Guests of the social network, each on a device of his own.
class Friends : public testing::Test {
protected:
    struct Device {
        std::string session, id;
    };

    Device logIn(const std::string& networkId)
    {
        game.session = {};
        const std::string id
            = game.ask("user/login", {{"authToken", "person-" + networkId}, {"facebookId", networkId}})["userId"].toText();
        return {game.session, id};
    }
    Value ask(const Device& who, const std::string& path, const net::Form& form = {})
    {
        game.session = who.session;
        return game.ask(path, form);
    }
    house::Guest& guest(const Device& who) { return *game.casino().guest(who.id); }

    TestGame game;
};

}

TEST_F(Friends, SitBesideEachOther)
{
    const Device robin = logIn("700100"), marlow = logIn("700101");
    constexpr const char* machine = "4302";
    const auto seats = [&](const Device& who) { return ask(who, "slots/get")["game"]["players"]; };
    ask(robin, std::string("slots/sit?specId=") + machine);
    const Value joined = ask(marlow, std::string("slots/sitwithfriend?specId=") + machine + "&playerId=" + robin.id);
    EXPECT_EQ(joined["game"]["players"].size(), 5u);
    for (const Device& each : {robin, marlow}) {
        EXPECT_TRUE(seats(each).has(robin.id) && seats(each).has(marlow.id));
        EXPECT_FALSE(seats(each).has("901")) << "nobody simulates Marlow while he plays";
    }

    const int before = guest(marlow).slots.revision;
    ask(robin, "slots/dospin", {{"wager", "10"}, {"lines", "[[0,0,0,0,0]]"}});
    ask(robin, "slots/chat", {{"message", "Ahoy"}});
    const Value news = ask(marlow, "slots/get", {{"rev", std::to_string(before)}, {"srev", "0"}})["game"];
    EXPECT_EQ(news["players"][robin.id]["chips"], guest(robin).chips);
    EXPECT_EQ(news["players"][robin.id]["houseSuit"], guest(robin).identity()["houseSuit"]);
    const auto isHis = [&](const Value& each) { return each["sender"]["userId"] == Value(robin.id); };
    EXPECT_EQ(std::ranges::count_if(news["events"].items(), isHis), 1);

    ask(robin, "slots/leave");
    EXPECT_FALSE(seats(marlow).has(robin.id));

    constexpr int visitWithRound = 15;
    guest(marlow).counters["visits"] = visitWithRound - 1;
    const Value offer = ask(marlow, std::string("slots/sit?specId=") + machine)["buyOffer"];
    EXPECT_EQ(offer["recipients"][0]["userId"], Value(robin.id)) << "a round is first of all for friends who are here";
}

TEST_F(Friends, OpenEachOthersChests)
{
    const std::vector<Device> friends = {logIn("700100"), logIn("700101"), logIn("700102"), logIn("700103"), logIn("700104")};
    const Device& owner = friends.front();
    guest(owner).chests["CLUBS"] = Value::map({{"suit", "CLUBS"}, {"expireTime", game.casino().now() + 1e6},
        {"keyGivers", Value::list({Value(), Value(), Value(), Value()})}, {"since", 1e9}});
    const auto give = [&](const Device& who, int keyhole) {
        guest(who).add("MysteryBox2Key", 5);
        return ask(who, "common/social/giveMysteryKey",
            {{"recipientId", owner.id}, {"suit", "CLUBS"}, {"keyNumber", std::to_string(keyhole)}})["keyGiven"]
            .truth();
    };
    EXPECT_TRUE(give(friends[1], 2));
    EXPECT_EQ(guest(owner).chests["CLUBS"]["keyGivers"][2]["userId"], friends[1].id) << "a key stays where it was put";
    EXPECT_FALSE(give(friends[1], 3)) << "one from each";
    EXPECT_FALSE(give(owner, 3));
    EXPECT_TRUE(give(friends[2], 2)) << "uses another keyhole";
    EXPECT_TRUE(give(friends[3], 0));
    const size_t before = guest(friends[1]).pendingRewards.size();
    EXPECT_TRUE(give(friends[4], 1));
    EXPECT_EQ(guest(owner).pendingRewards.back()["suit"], "CLUBS");
    ASSERT_EQ(guest(friends[1]).pendingRewards.size(), before + 1) << "the owner says thanks for each key";
    EXPECT_EQ(guest(friends[1]).pendingRewards.back()["chestOwner"]["userId"], owner.id);
}

TEST_F(Friends, SayThanksOnceForSeveralGifts)
{
    const Device robin = logIn("700100");
    for (const char* gift : {"2", "19", "21", "22"})
        ask(robin, "common/requestSent", {{"requestSpecId", gift}, {"recipients", "700101"}});
    EXPECT_EQ(guest(robin).letters.size(), 1u);
}

TEST_F(Friends, DoNotSpeakAllAtOnce)
{
    const Device robin = logIn("700100");
    guest(robin).chips = 1e6;
    for (const char* neighbour : {"901", "903", "904", "905"})
        ask(robin, "common/social/sendGift", {{"giftType", "DRINK"}, {"specId", "501"}, {"recipientId", neighbour}});
    std::vector<double> times;
    std::set<std::string> words;
    for (const Value& each : guest(robin).coming) {
        if (each["event"]["_type"] != Value("DirectMessage"))
            continue;
        times.push_back(each["time"].toNumber());
        words.insert(each["event"]["message"].toText());
    }
    ASSERT_EQ(times.size(), 4u);
    for (size_t i = 1; i < times.size(); ++i)
        EXPECT_GE(times[i] - times[i - 1], 20'000) << "the player can read one after the other";
    EXPECT_GE(words.size(), 3u);
}
