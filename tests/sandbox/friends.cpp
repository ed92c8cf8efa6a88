#include "Bar.h"
#include "People.h"
#include "base/Numbers.h"
#include "data/Json.h"
#include "slots/Contest.h"
#include "support/game/TestGame.h"

namespace {

// Guests of the social network, each on a device of their own.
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
    Device robin = logIn("700100");
    const Device marlow = logIn("700101");
    constexpr const char* machine = "4302";
    const auto seats = [&](const Device& who) { return ask(who, "slots/get")["game"]["players"]; };
    const auto placeOfRobin = [&] {
        return ask(marlow, "common/playerProfile", {{"playerId", robin.id}})["playerSummary"]["gameSpecId"].toText();
    };
    guest(robin).club.tier = 4;
    ask(robin, "bingo/match", {{"specId", "2201"}}); // from there right to the machine
    ask(robin, std::string("slots/sit?specId=") + machine);
    EXPECT_EQ(placeOfRobin(), machine);
    EXPECT_TRUE(guest(robin).record()["lastSpecPlays"].has(machine)) << "the lobby begins with the machine played last";
    const Value joined = ask(marlow, std::string("slots/sitwithfriend?specId=") + machine + "&playerId=" + robin.id);
    EXPECT_EQ(joined["game"]["players"].size(), 5u);
    ask(marlow, "slots/chat", {{"message", "Hello"}});
    EXPECT_EQ(ask(robin, "slots/get", {{"srev", "0"}})["game"]["events"][0]["message"], "Hello") << "also if said at once";
    for (const Device& each : {robin, marlow}) {
        EXPECT_TRUE(seats(each).has(robin.id) && seats(each).has(marlow.id));
        EXPECT_FALSE(seats(each).has("901")) << "no simulated Marlow beside the real one";
    }
    for (const Value company = seats(marlow); const auto& [key, player] : company.entries()) {
        const std::string id = player["playerId"].toText();
        const Value profile = ask(marlow, "common/playerProfile", {{"playerId", id}})["playerSummary"];
        EXPECT_TRUE(id == marlow.id || player["vipPoints"] == profile["vipPoints"]) << "their badge of the players club";
    }

    const int before = guest(marlow).slots.revision;
    ask(robin, "slots/dospin", {{"wager", "10"}, {"lines", "[[0,0,0,0,0]]"}});
    ask(robin, "slots/chat", {{"message", "Ahoy"}});
    const Value news = ask(marlow, "slots/get", {{"rev", std::to_string(before)}, {"srev", "0"}})["game"];
    EXPECT_EQ(news["players"][robin.id]["chips"], guest(robin).chips);
    EXPECT_EQ(news["players"][robin.id]["houseSuit"], guest(robin).identity()["houseSuit"]);
    const auto isFromRobin = [&](const Value& each) { return each["sender"]["userId"] == Value(robin.id); };
    EXPECT_EQ(std::ranges::count_if(news["events"].items(), isFromRobin), 1);
    ask(robin, "slots/buyDrink", {{"drinkId", "501"}, {"currencyType", "CHIPS"}});
    EXPECT_EQ(seats(marlow)[robin.id]["activeDrinks"].size(), 1u);

    game.seconds(30); // the neighbours have played meanwhile
    ask(robin, "slots/leave");
    EXPECT_FALSE(seats(marlow).has(robin.id));
    const Value actions = ask(marlow, "slots/get", {{"rev", "0"}})["game"]["actions"];
    const auto timeOf = [](const Value& action) { return action["timestamp"].toNumber(); };
    EXPECT_TRUE(std::ranges::is_sorted(actions.items(), {}, timeOf)) << "clients leave out what comes too late";

    constexpr const char* theatre = "4305"; // where curtains bring a gift spin for every neighbour
    for (const Device& each : {robin, marlow})
        ask(each, std::string("slots/sit?specId=") + theatre);
    game.casino().plan().spin(house::Wish::freeSpins());
    ask(robin, "slots/dospin", {{"wager", "10"}, {"lines", "[[0,0,0,1,1,1,1,1,1]]"}});
    EXPECT_EQ(guest(marlow).slots.socialSpins[4305], 1);
    EXPECT_EQ(guest(robin).slots.socialSpins[4305], 0);
    ask(marlow, "slots/dospin", {{"wager", "20"}, {"lines", "[[0,0,0,1,1,1,1,1,1]]"}});
    EXPECT_EQ(ask(marlow, "slots/dospin", {{"social", "true"}})["spin"]["wager"], 20) << "Marlow's own bet";

    constexpr int visitWithRound = 15;
    guest(marlow).counters["visits"] = visitWithRound - 1;
    ++guest(marlow).counters["spins"];
    const Value offer = ask(marlow, std::string("slots/sit?specId=") + machine)["buyOffer"];
    EXPECT_EQ(offer["recipients"][0]["userId"], Value(robin.id)) << "a round is first of all for friends who are here";
    constexpr const char* picture = "players/win.jpg";
    game.casino().pictures[picture] = {};
    ask(marlow, "common/social/sendGift", {{"giftOfferId", offer["id"].toText()}, {"customImage", picture}});
    EXPECT_EQ(guest(robin).inbox.rewards.back()["gift"]["customImage"], picture);

    ask(robin, "bj/sit", {{"specId", "5101"}});
    game.session = robin.session;
    game.ask("user/login", {{"authToken", "person-700100"}, {"facebookId", "700100"}}); // renewed: Robin is back in the lobby
    robin.session = game.session;
    ask(robin, std::string("slots/sit?specId=") + machine);
    game.seconds(30);
    ask(robin, "slots/get");
    EXPECT_EQ(placeOfRobin(), machine);
}

TEST_F(Friends, HearOfEachOther)
{
    const Device robin = logIn("700100");
    const auto heard = [&](double since) {
        return ask(robin, "slots/get", {{"rev", "0"}, {"sbrev", numberText(since)}})["events"];
    };
    ask(robin, "slots/sit?specId=4302");
    Device marlow = logIn("700101");
    const Value news = heard(0);
    ASSERT_EQ(news.size(), 1u);
    EXPECT_EQ(news[0]["type"], "Haaaay");
    EXPECT_EQ(news[0]["sender"]["userId"], Value(marlow.id));
    ask(marlow, "common/playerData");
    marlow = logIn("700101");
    EXPECT_EQ(heard(news[0]["time"].toNumber()).size(), 0u) << "a renewed session is no news";
    game.seconds(90);
    EXPECT_EQ(heard(0).size(), 0u) << "nor is what has happened long ago";

    guest(marlow).counters.countSpin(1e7, true, game.casino().now());
    game.casino().plan().read(json::read(R"({"news": [{"event": {
        "_type": "MoversListChange", "game": "SLOTS", "pendingReward": {"_type": "MoversListPendingReward", "xp": 100}}}]})"));
    const auto told = [&](const char* type) {
        const Value events = ask(marlow, "common/checkPlayerEvents")["playerEvents"];
        const auto found = std::ranges::find(events.items(), Value(type), [](const Value& each) { return each["_type"]; });
        return found == events.items().end() ? Value() : *found;
    };
    const Value prize = told("MoversListChange")["pendingReward"];
    EXPECT_EQ(prize["place"], 1);
    EXPECT_EQ(heard(0)[0]["type"], "MoversListChange");
    EXPECT_EQ(heard(0)[0]["nextMoversIndex"], 1);
    EXPECT_FALSE(heard(0)[0].has("pendingReward"));
    const double xp = guest(marlow).xp;
    const Value claim = Value::map({{"rewardType", prize["_type"]}, {"created", prize["created"]}});
    ask(marlow, "common/acceptReward", {{"pendindRewardClaims", json::write(Value::list({claim}))}});
    EXPECT_EQ(guest(marlow).xp, xp + 100);

    guest(robin).counters.countSpin(1e8, true, game.casino().now());
    EXPECT_TRUE(told("MoversListChange").isNone()) << "not at each spin";
    game.step(11 * 60);
    EXPECT_EQ(told("MoversListChange")["nextMoversIndex"], 2);

    house::bar::crown(game.casino(), guest(robin),
        Value::map({{"specReference", Value::map({{"specId", 501}})}, {"totalWinnings", Value::map({{"CHIPS", 1e6}})}}));
    EXPECT_EQ(told("DrinkKingEvent")["king"]["userId"], Value(robin.id));
}

TEST_F(Friends, MeetInATournament)
{
    constexpr double start = 20'000, price = house::TournamentEntry::usualPrice;
    const Device robin = logIn("700100"), marlow = logIn("700101"), ines = logIn("700102");
    for (const Device& each : {robin, marlow, ines}) {
        guest(each).xp = 60'000;
        guest(each).chips = start;
    }
    const auto next
        = [&](const Device& who, const net::Form& form = {}) { return ask(who, "slots/getSlotsTournamentTheme", form); };
    const auto enter = [&](const Device& who, const net::Form& friends = {}) {
        net::Form form = friends;
        form.emplace_back("specId", next(robin)["specId"].toText());
        return ask(who, "slots/sitAtTournament", form);
    };
    const auto bankOf = [&](const Device& who) { return ask(who, "slots/get")["game"]; };
    const auto wait = [&](double seconds, std::initializer_list<Device> present, std::initializer_list<Device> elsewhere = {}) {
        for (; seconds > 0; seconds -= 5) {
            game.seconds(std::min(seconds, 5.));
            for (const Device& each : present)
                bankOf(each);
            for (const Device& each : elsewhere)
                ask(each, "common/playerData");
        }
    };
    const auto spin = [&](const Device& who, const house::Wish& wish) {
        const Value lines = packedShelf().spec("SlotMachineSpec", bankOf(who)["specId"].toInt32())["paylines"];
        game.casino().plan().spin(wish);
        return ask(who, "slots/dospin", {{"wager", "10"}, {"lines", json::write(lines)}})["spin"];
    };
    const auto placeOf = [&](const Device& of, const Device& whoAsks) {
        Value place;
        const Value bank = ask(whoAsks, "slots/get", {{"rev", "0"}})["game"];
        for (const Value& action : bank["actions"].items()) {
            for (const Value& seat : action["seatSummaries"].items()) {
                if (seat["player"]["userId"] == Value(of.id))
                    place = seat["place"];
            }
        }
        return place;
    };
    const auto prizesInInbox = [&](const Device& who) {
        return std::ranges::count_if(
            guest(who).inbox.rewards, [](const Value& each) { return each["_type"] == Value("TournamentPendingReward"); });
    };

    for (int i = 0; i < 30; ++i) { // at each time Robin reads when the next one begins, and thinks about it
        const double shown = next(robin)["startTime"].toNumber();
        game.seconds(7);
        const double now = game.casino().now(), start = house::Contest::nextStart(packedShelf(), now);
        EXPECT_TRUE(now >= shown || start <= shown + 12'000) << "Robin isn't put off until another one";
    }
    // Robin enters in the last seconds before a start. Marlow follows when the tournament has begun.
    const double countdown = next(robin)["startTime"].toNumber();
    game.seconds((countdown - game.casino().now()) / 1000 - 8);
    EXPECT_EQ(enter(robin)["game"]["players"].size(), 5u);
    EXPECT_LE(guest(robin).slots.contest->start(), countdown + 5000) << "Robin has read that it begins soon";
    wait(next(robin)["startTime"].toNumber() / 1000 - game.casino().now() / 1000 + 15, {robin});
    const net::Form toRobin = {{"playerId", robin.id}};
    EXPECT_TRUE(ask(marlow, "common/playerProfile", toRobin)["playerSummary"]["gameId"].truth()) << "Robin can be joined";
    const Value theme = next(marlow, toRobin);
    EXPECT_EQ(theme["companion"]["userId"], Value(robin.id));
    EXPECT_LT(theme["startTime"].toNumber(), game.casino().now());
    EXPECT_EQ(enter(marlow, toRobin)["game"]["state"], "TOURNAMENT_IN_PROGRESS");
    for (const Device& each : {robin, marlow}) {
        EXPECT_EQ(bankOf(each)["players"].size(), 5u);
        EXPECT_TRUE(bankOf(each)["players"].has(robin.id) && bankOf(each)["players"].has(marlow.id));
        EXPECT_FALSE(bankOf(each)["players"].has("901")) << "no simulated Marlow beside the real one";
    }

    // Both see the same scores and places.
    for (int win = 0; win < 4; ++win) // no neighbour has such luck
        spin(marlow, house::Wish::symbols("5x" + guest(marlow).slots.contest->book().entries[0].name.toText()));
    spin(robin, house::Wish::lose());
    for (const Device& each : {robin, marlow}) {
        for (const Device& other : {robin, marlow})
            EXPECT_EQ(bankOf(each)["players"][other.id]["chips"], guest(other).slots.contest->chips(guest(other)));
        EXPECT_EQ(placeOf(marlow, each), 1);
        EXPECT_EQ(placeOf(robin, each), placeOf(robin, robin));
    }

    // Marlow is in the lobby from now on, and the farewell got lost. Later it is too late for Ines.
    wait(130, {robin}, {marlow});
    EXPECT_FALSE(ask(ines, "common/playerProfile", toRobin)["playerSummary"]["gameId"].truth());
    EXPECT_EQ(next(ines, toRobin)["status"], "FAIL");
    EXPECT_EQ(enter(ines, toRobin)["status"], "FAIL");
    EXPECT_EQ(guest(ines).chips, start);
    EXPECT_EQ(guest(marlow).chips, start - price);
    EXPECT_EQ(prizesInInbox(marlow), 0);
    wait(40, {robin}, {marlow});
    EXPECT_EQ(prizesInInbox(marlow), 1) << "nobody has waited for Marlow";
    EXPECT_EQ(guest(marlow).chips, start - price);
    EXPECT_TRUE(game.casino().atStake(guest(marlow)).empty());
    EXPECT_FALSE(bankOf(robin)["players"].has(marlow.id));
    const Value ended = ask(robin, "slots/get", {{"rev", "0"}})["game"];
    Value results;
    for (const Value& action : ended["actions"].items()) {
        if (action.has("results"))
            results = action["results"];
    }
    ASSERT_EQ(results.size(), 5u);
    EXPECT_EQ(results[0]["userId"], Value(marlow.id));
    EXPECT_EQ(guest(marlow).inbox.rewards.back()["chips"], results[0]["chipsWon"]);
    const Value promised = house::tournamentSettings(packedShelf(), "slots")["standard"]["payouts"]["chipMultiplier"];
    for (size_t place = 0; place < results.size(); ++place)
        EXPECT_EQ(results[place]["chipsWon"], price * promised[place].toNumber()) << place;
    const auto own = std::ranges::find(results.items(), Value(robin.id), [](const Value& each) { return each["userId"]; });
    EXPECT_EQ(guest(robin).chips, start - price + (*own)["chipsWon"].toNumber());

    // Robin stays for the next one, and Ines gets there, too, without asking for Robin.
    ask(robin, "slots/rematch");
    enter(ines);
    EXPECT_EQ(guest(ines).slots.contest, guest(robin).slots.contest);
    EXPECT_TRUE(bankOf(robin)["players"].has(ines.id));
    const Device again = logIn("700101");
    EXPECT_EQ(prizesInInbox(again), 1);
    EXPECT_EQ(guest(again).chips, start - price);

    // The one after that goes on without Robin, who can't pay it. A gift that is tapped before leaving is kept.
    const house::Contest& contest = *guest(robin).slots.contest;
    const auto waitUntil = [&](double time) { wait((time - game.casino().now()) / 1000 + 2, {robin, ines}); };
    waitUntil(contest.start());
    waitUntil(contest.end());
    guest(robin).chips = 0;
    waitUntil(contest.start());
    EXPECT_TRUE(contest.isRunning() && contest.isHere(guest(robin)) && !contest.isUnfinished(guest(robin)));
    constexpr int gift = 77;
    guest(robin).gifts.offers[gift] = Value::map();
    ask(robin, "common/claimTournamentBounty", {{"begObject", std::to_string(gift)}});
    EXPECT_TRUE(guest(robin).gifts.offers.contains(gift));
}

TEST_F(Friends, OpenEachOthersChests)
{
    const std::vector<Device> friends = {logIn("700100"), logIn("700101"), logIn("700102"), logIn("700103"), logIn("700104")};
    const Device& owner = friends.front();
    guest(owner).chests.own["CLUBS"] = Value::map({{"suit", "CLUBS"}, {"expireTime", game.casino().now() + 1e6},
        {"keyGivers", Value::list({Value(), Value(), Value(), Value()})}, {"since", 1e9}});
    const auto give = [&](const Device& who, int keyhole) {
        guest(who).add("MysteryBox2Key", 5);
        return ask(who, "common/social/giveMysteryKey",
            {{"recipientId", owner.id}, {"suit", "CLUBS"}, {"keyNumber", std::to_string(keyhole)}})["keyGiven"]
            .truth();
    };
    const Value panel = ask(friends[1], "common/social/getFolks")["onlineFriends"];
    const auto seen = std::ranges::find(panel.items(), Value(owner.id), [](const Value& each) { return each["userId"]; });
    ASSERT_NE(seen, panel.items().end());
    EXPECT_EQ((*seen)["unopenedMysteryChests"], 1) << "friends don't see that it needs keys";
    EXPECT_TRUE(give(friends[1], 2));
    EXPECT_EQ(guest(owner).chests.own["CLUBS"]["keyGivers"][2]["userId"], friends[1].id) << "a key stays where it was put";
    EXPECT_FALSE(give(friends[1], 3)) << "one from each";
    EXPECT_FALSE(give(owner, 3));
    EXPECT_TRUE(give(friends[2], 2)) << "uses another keyhole";
    EXPECT_TRUE(give(friends[3], 0));
    const size_t before = guest(friends[1]).inbox.rewards.size();
    EXPECT_TRUE(give(friends[4], 1));
    EXPECT_EQ(guest(owner).inbox.rewards.back()["suit"], "CLUBS");
    ASSERT_EQ(guest(friends[1]).inbox.rewards.size(), before + 1) << "the owner says thanks for each key";
    EXPECT_EQ(guest(friends[1]).inbox.rewards.back()["chestOwner"]["userId"], owner.id);
}

// When a friend says thanks for a key, the chest is open; and it isn't the last that the tide brings.
TEST_F(Friends, OpenTheChestsOfNeighbours)
{
    Device robin = logIn("700100");
    std::string owner = "901";
    const auto chest = [&] { return ask(robin, "common/playerProfile", {{"playerId", owner}})["mysteryChests"]["SPADES"]; };
    const auto give = [&](const char* suit = "SPADES") {
        guest(robin).add("MysteryBox2Key", 5);
        return ask(
            robin, "common/social/giveMysteryKey", {{"recipientId", owner}, {"suit", suit}, {"keyNumber", "2"}})["keyGiven"]
            .truth();
    };
    EXPECT_TRUE(give());
    EXPECT_FALSE(give()) << "one for each chest";
    EXPECT_EQ(chest()["keyGivers"][2]["userId"], robin.id);
    EXPECT_FALSE(chest().has("claimedRewards"));
    EXPECT_NE(chest()["keyGivers"][0]["userId"], "901") << "no key comes from the owner";
    const Value end = chest()["expireTime"];
    game.step(20 * 60);
    EXPECT_TRUE(chest().has("claimedRewards"));
    EXPECT_EQ(guest(robin).inbox.rewards.back()["chestOwner"]["userId"], "901");
    EXPECT_EQ(chest()["expireTime"], end) << "its clock doesn't begin again";
    game.step(3 * 86400);
    robin = logIn("700100");
    EXPECT_TRUE(give());

    owner = "904"; // has two
    EXPECT_TRUE(give());
    game.step(20 * 60);
    EXPECT_TRUE(give("DIAMONDS"));
    EXPECT_TRUE(chest().has("claimedRewards")) << "a key to the other one doesn't close it";
}

// The players club promises points for each friend who comes, and for each who plays.
TEST_F(Friends, BringPointsIfTheyWereInvited)
{
    Device robin = logIn("700100");
    const auto points = [&](const char* activity) {
        game.send({.address = "https://kits.vesperoll.example/social/letters",
            .method = "POST",
            .body = net::Form{{"person", "700100"}}});
        double sum = 0;
        for (const Value& reward : guest(robin).inbox.rewards)
            sum += reward["earningType"] == Value(activity) ? reward["points"].toNumber() : 0;
        return sum;
    };
    ask(robin, "common/requestSent", {{"requestSpecId", "1"}, {"recipients", "700109,700110"}});
    game.step(60);
    EXPECT_EQ(points("friendInviteAccept"), 40);
    EXPECT_EQ(points("friendPlay"), 0);
    game.step(86400);
    EXPECT_EQ(points("friendPlay"), 2);
    EXPECT_EQ(guest(robin).inbox.rewards.back()["reasonData"]["friendName"], "Aurel Vance");

    robin = logIn("700100");
    ask(robin, "common/requestSent", {{"requestSpecId", "23"}, {"recipients", "700109"}}); // a plea for chips
    game.step(60);
    const Value letter = Value::map({{"id", guest(robin).friends.letters.back()["id"]}});
    ask(robin, "common/acceptRequest", {{"requests", json::write(Value::list({letter}))}});
    EXPECT_EQ(guest(robin).gifts.received.back()["sender"], "700109") << "their gift in the log leads to their profile";
    EXPECT_EQ(guest(robin).record()["counters"]["Social.gift_accepted"], 1);
    EXPECT_FALSE(ask(robin, "common/playerProfile", {{"playerId", "700109"}})["online"].truth()) << "the list says the same";
}

// Whoever answers several pleas writes all requests before the first one is sent.
TEST_F(Friends, EachGetTheKeyThatTheyLack)
{
    const Device robin = logIn("700100");
    const std::pair<Device, const char*> friends[] = {{logIn("700101"), "2"}, {logIn("700102"), "5"}};
    for (const char* path : {"common/buildRequest", "common/requestSent"}) {
        for (const auto& [each, key] : friends)
            ask(robin, path, {{"requestSpecId", "16"}, {"recipients", guest(each).networkId}, {"productSpecId", key}});
    }
    for (const auto& [each, key] : friends) {
        const Value letter = Value::map({{"id", guest(each).friends.letters.back()["id"]}});
        ask(each, "common/acceptRequest", {{"requests", json::write(Value::list({letter}))}});
        EXPECT_EQ(guest(each).count("MysteryBoxKey", std::atoi(key)), 1);
        EXPECT_EQ(guest(each).gifts.received.back()["sender"], Value(robin.id));
    }
}

// The dialog for chips tells the giver an amount, which grows with the giver's level.
TEST_F(Friends, GetAsManyChipsAsTheGiverHasRead)
{
    const Device robin = logIn("700100"), marlow = logIn("700101");
    guest(robin).xp = 60'000;
    ask(robin, "common/requestSent", {{"requestSpecId", "2"}, {"recipients", "700101"}});
    const double before = guest(marlow).chips;
    const Value letter = Value::map({{"id", guest(marlow).friends.letters.back()["id"]}});
    ask(marlow, "common/acceptRequest", {{"requests", json::write(Value::list({letter}))}});
    EXPECT_EQ(guest(marlow).chips - before, 500 + 50 * guest(robin).level());
}

TEST_F(Friends, SayThanksOnceForSeveralGifts)
{
    const Device robin = logIn("700100");
    for (const char* gift : {"2", "19", "21", "22"})
        ask(robin, "common/requestSent", {{"requestSpecId", gift}, {"recipients", "700101"}});
    EXPECT_EQ(guest(robin).friends.letters.size(), 1u);
    EXPECT_EQ(guest(robin).record()["counters"]["Social.gift_sent"], 4);
    const Value friendly = ask(robin, "common/social/getSocialState", {{"userId", "901"}})["socialState"];
    EXPECT_EQ(friendly["recentGiftsReceived"].size(), 1u) << "the profile doesn't say that nobody has given anything";
}

TEST_F(Friends, DoNotSpeakAllAtOnce)
{
    const Device robin = logIn("700100");
    guest(robin).chips = 1e6;
    for (const char* neighbour : {"901", "903", "904", "905"})
        ask(robin, "common/social/sendGift", {{"giftType", "DRINK"}, {"specId", "501"}, {"recipientId", neighbour}});
    std::vector<double> times;
    std::set<std::string> words;
    for (const Value& each : guest(robin).inbox.coming) {
        if (each["event"]["_type"] != Value("DirectMessage"))
            continue;
        times.push_back(each["time"].toNumber());
        words.insert(each["event"]["message"].toText());
    }
    ASSERT_EQ(times.size(), 4u);
    std::ranges::sort(times); // who is offline reads it later
    for (size_t i = 1; i < times.size(); ++i)
        EXPECT_GE(times[i] - times[i - 1], 20'000) << "the player can read one after the other";
    EXPECT_GE(words.size(), 3u);
}

TEST_F(Friends, AreSilentOnceTheyAreBlocked)
{
    const Device robin = logIn("700100");
    guest(robin).chips = 1e6;
    const auto write = [&] {
        ask(robin, "common/social/directMessage", {{"kesId", "903"}, {"message", "Ahoy!"}});
        ask(robin, "common/social/sendGift", {{"giftType", "DRINK"}, {"specId", "501"}, {"recipientId", "903"}});
        return std::exchange(guest(robin).inbox.coming, {}).size();
    };
    EXPECT_GE(write(), 2u);
    ask(robin, "common/social/ignoreUser", {{"kesId", "903"}, {"ignore", "true"}});
    EXPECT_EQ(write(), 0u);
    const Value gift = Value::map({{"person", "903"}});
    EXPECT_NE(house::addressedTo(guest(robin), gift, game.casino())["userId"], "903");

    const Device marlow = logIn("700101");
    constexpr int round = 41;
    guest(marlow).gifts.offers[1] = Value::map({{"id", 1}, {"specId", round},
        {"recipients", Value::list({guest(robin).identity()})}, {"rewards", Value::list({Value::map({{"specId", 501}})})}});
    const double chips = guest(marlow).chips;
    ask(robin, "common/social/ignoreUser", {{"kesId", marlow.id}, {"ignore", "true"}});
    ask(marlow, "common/requestSent", {{"requestSpecId", "2"}, {"recipients", "700100"}});
    ask(marlow, "common/social/sendGift", {{"giftOfferId", "1"}});
    EXPECT_TRUE(guest(robin).friends.letters.empty() && guest(robin).inbox.rewards.empty());
    EXPECT_EQ(guest(marlow).chips, chips) << "nobody pays for what nobody gets";
}

TEST_F(Friends, SeeAndSendWhatThePlayerAllows)
{
    const Device robin = logIn("700100"), marlow = logIn("700101");
    ask(robin, "common/social/updateProfile", {{"location", "Quay Street"}, {"status", "Ahoy"}});
    ask(robin, "slots/sit?specId=4101");
    for (const std::string& neighbour : {std::string("902"), guest(robin).slots.company->players()[0]["userId"].toText()}) {
        ask(robin, "common/social/sendGift", {{"giftType", "DRINK"}, {"specId", "501"}, {"recipientId", neighbour}});
        const Value state = ask(robin, "common/social/getSocialState", {{"userId", neighbour}})["socialState"];
        EXPECT_EQ(state["recentGiftsReceived"][0]["sender"], Value(robin.id)) << "neighbours remember who has given something";
    }
    for (const bool isOpen : {true, false}) {
        const Value wishes = Value::map({{"privateProfile", !isOpen}, {"showChatToasters", isOpen}});
        ask(robin, "common/saveSettings", {{"settings", json::write(wishes)}});
        for (const Device& each : {robin, marlow}) {
            const bool seesAll = isOpen || each.id == robin.id;
            const Value profile = ask(each, "common/playerProfile", {{"playerId", robin.id}});
            EXPECT_EQ(profile["playerSummary"]["profileCustomFields"]["LOCATION"].textOr(""), seesAll ? "Quay Street" : "");
            EXPECT_EQ(profile["stats"]["gameStats"].size(), seesAll ? 1u : 0u);
            const Value gifts = ask(each, "common/social/getSocialState", {{"userId", robin.id}})["socialState"];
            EXPECT_EQ(gifts["recentGiftsSent"].size(), seesAll ? 2u : 0u);
        }
        ask(marlow, "common/social/directMessage", {{"kesId", robin.id}, {"message", "Ahoy!"}});
        for (const char* unread : {"common/reportError", "user/logout"}) // nobody reads their answers, so the message waits
            ask(robin, unread);
        game.takeFaults();
        const Value events = ask(robin, "common/checkPlayerEvents")["playerEvents"];
        EXPECT_EQ(
            std::ranges::count(events.items(), Value("DirectMessage"), [](const Value& each) { return each["_type"]; }), isOpen);
    }
}
