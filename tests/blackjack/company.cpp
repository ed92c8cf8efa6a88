#include "Casino.h"
#include "blackjack/Box.h"
#include "data/Json.h"
#include "support/game/TestGame.h"

using namespace house::blackjack;

namespace {

// Plays a round. "s": stand, "h": hit, "d": double, "v": split, "u": surrender, "i": insurance,
// "e": even money.
void playBox(const char* own, const char* deeds, const char* next, const char* dealers, double bet, double& purse)
{
    const TableRules rules;
    const Cards cards = readCards(next);
    Box box;
    Hand dealer;
    for (const Card& card : readCards(dealers))
        dealer.take(card);
    box.bet(bet, purse);
    for (const Card& card : readCards(own))
        box.take(0, card);
    auto card = cards.begin();
    size_t hand = 0;
    for (const char deed : std::string_view(deeds)) {
        switch (deed) {
        case 'h':
            box.take(hand, *card++);
            break;
        case 'd':
            box.doubleDown(hand, purse);
            box.take(hand, *card++);
            break;
        case 'v':
            for (const size_t half : {hand, box.split(hand, purse)})
                box.take(half, *card++);
            break;
        case 'u':
            box.surrender(hand, purse);
            break;
        case 'i':
            box.insure(purse);
            box.endInsurance(dealer.isBlackjack(), purse);
            break;
        case 'e':
            box.takeEvenMoney(purse);
            break;
        default:
            ++hand;
        }
    }
    for (size_t at = 0; at < box.hands.size(); ++at) {
        if (!box.hands[at].isSettled)
            box.settle(at, dealer, rules, purse);
    }
    EXPECT_EQ(box.atStake(), 0);
}

}

TEST(BlackjackBox, PaysWhatTheHandsHaveWon)
{
    struct Case {
        const char *own, *deeds, *next, *dealers;
        double purse, bet; // before the bet
        double after;
    };
    for (const Case& each :
        {
            Case{"Ts Th", "s", "", "9c 9d", 1000, 100, 1100}, {"Ts 8h", "s", "", "9c 9d", 1000, 100, 1000},
            {"Ts 2h", "h", "Kc", "9c 9d", 1000, 100, 900}, {"Ts 2h", "s", "", "9c 4d Kd", 1000, 100, 1100},
            {"As Kh", "s", "", "9c 9d", 1000, 75, 1113}, // in whole chips
            {"As Kh", "s", "", "Ac Kd", 1000, 100, 1000}, {"7s 7h 7d", "s", "", "Ac Kd", 1000, 100, 900},
            {"6s 5h", "d", "Td", "9c 9d", 1000, 100, 1200},
            {"6s 5h", "d", "Td", "9c 9d", 150, 100, 300}, // doubled with the last 50
            {"8s 8h", "vss", "Td 3c", "9c 8d", 1000, 100, 1000},
            {"As Ah", "vss", "Kd Kc", "9c 8d", 1000, 100, 1200}, // a split blackjack pays less
            {"As Ah", "vss", "Kd Kc", "Ac Kd", 1000, 100, 800}, // and doesn't save the bet
            {"Ts 6h", "u", "", "9c Td", 1000, 75, 963}, {"Ts 9h", "i", "", "Kc Ad", 1000, 100, 1000},
            {"Ts 9h", "i", "", "7c Ad", 1000, 100, 1050}, {"Ts 9h", "i", "", "Kc Ad", 140, 100, 40}, // no chips for the insurance
            {"As Kh", "e", "", "Kc Ad", 100, 100, 200}, // but even money costs nothing
        }) {
        double purse = each.purse;
        playBox(each.own, each.deeds, each.next, each.dealers, each.bet, purse);
        EXPECT_EQ(purse, each.after) << each.own << " " << each.deeds << " " << each.next << " against " << each.dealers;
    }
}

namespace {

// Two friends on the social network, who send requests without a client.
class BlackjackFriends : public testing::Test {
protected:
    struct Player {
        std::string session, id;
        Value table = {};
        int request = 0;
    };

    BlackjackFriends()
    {
        logIn(robin);
        logIn(marlow);
        guest(robin).chips = guest(marlow).chips = 10'000;
    }
    void logIn(Player& who)
    {
        const std::string person = &who == &robin ? "700100" : "700101";
        game.session = "none"; // a client that has just started
        who.id = game.ask("user/login", {{"authToken", "person-" + person}, {"facebookId", person}})["userId"].toText();
        who.session = game.session;
    }
    house::Guest& guest(const Player& who) { return *game.casino().guest(who.id); }

    Value ask(Player& who, const std::string& path, net::Form form = {})
    {
        game.session = who.session;
        form.push_back({"rrid", std::to_string(++who.request)});
        if (!who.table.isNone()) {
            form.push_back({"rev", who.table["revision"].toText()});
            form.push_back({"tableId", who.table["id"].toText()});
        }
        const Value answer = game.ask(path, std::move(form));
        if (!answer["game"].isNone())
            who.table = answer["game"];
        return answer;
    }
    static const Value& seatOf(const Player& reader, const Player& who)
    {
        for (const Value& seat : reader.table["seats"].items()) {
            if (seat["player"]["userId"].text() == who.id)
                return seat;
        }
        static const Value none;
        return none;
    }
    static bool isTurnOf(const Player& reader, const Player& who)
    {
        return reader.table["state"] == "PLAY" && reader.table["activeSeatNumber"] == seatOf(reader, who)["seatNumber"];
    }
    // Those who are named ask for the table once a second.
    bool waitFor(std::initializer_list<Player*> present, const std::function<bool()>& isThere, int seconds = 60)
    {
        for (; seconds && !isThere(); --seconds) {
            game.frames(60);
            for (Player* each : present)
                ask(*each, "table/get");
        }
        return isThere();
    }
    void sitTogether()
    {
        ask(robin, "bj/sit", {{"specId", "5101"}});
        ask(robin, "bj/readyForNextRound");
        ask(marlow, "bj/sitwithfriend", {{"playerId", robin.id}, {"specId", "5101"}});
        ASSERT_EQ(marlow.table["id"], robin.table["id"]);
        EXPECT_EQ(guest(marlow).record()["lastGame"]["gameSpecId"], 5101);
        ask(marlow, "bj/readyForNextRound");
        beginRound("Ts Th, Ts Th"); // in which both bet, so that nobody counts as a watcher
        for (Player* each : {&marlow, &robin}) {
            ASSERT_TRUE(waitFor({&robin, &marlow}, [&] { return isTurnOf(*each, *each); }));
            ask(*each, "bj/stand", {{"hand", "0"}});
        }
        ASSERT_TRUE(waitFor({&robin, &marlow}, [&] { return robin.table["state"] == "DONE"; }));
        guest(robin).chips = guest(marlow).chips = 10'000;
    }
    // Marlow sits first, so the first cards are Marlow's.
    void beginRound(const char* cards, const char* dealers = "7c Td")
    {
        game.casino().plan().wish("cards", Value::map({{"guest", cards}, {"dealer", dealers}}));
        const bool isOpen = robin.table["state"] == "BET";
        for (Player* each : {&robin, &marlow}) {
            if (!isOpen)
                ask(*each, "bj/readyForNextRound");
        }
        ask(robin, "bj/bet", {{"amount", "100"}});
        EXPECT_EQ(robin.table["state"], "BET") << "Marlow still thinks about a bet";
        ask(marlow, "bj/bet", {{"amount", "200"}});
    }

    TestGame game;
    Player robin, marlow;
};

}

// Two friends at one table. Whatever happens to one of them, the other plays on, and the chips of both are right.
TEST_F(BlackjackFriends, PlayAtOneTable)
{
    ask(robin, "bj/sit", {{"specId", "5101"}});
    const Value whereabouts = ask(marlow, "common/playerProfile", {{"playerId", robin.id}})["playerSummary"];
    EXPECT_EQ(whereabouts["gameSpecId"], 5101);
    robin.table = {};
    sitTogether();
    for (Player* reader : {&robin, &marlow})
        ask(*reader, "table/get");
    for (const Player* reader : {&robin, &marlow}) {
        for (const Player* other : {&robin, &marlow}) {
            const Value& seat = seatOf(*reader, *other);
            EXPECT_EQ(seat["chips"], guest(*other).chips);
            EXPECT_EQ(seat["player"]["fullName"], guest(*other).name);
        }
    }
    EXPECT_EQ(robin.table["seats"].size(), 4u) << "and two neighbours";
    ask(robin, "bj/chat", {{"message", "Ahoy"}});
    ask(marlow, "table/get");
    EXPECT_EQ(marlow.table["events"][marlow.table["events"].size() - 1]["message"], "Ahoy");
    guest(marlow).profile.ignored.insert(robin.id);
    ask(marlow, "table/get");
    for (const Value& line : marlow.table["events"].items())
        EXPECT_NE(line["message"], "Ahoy") << "Marlow has blocked Robin";
    guest(marlow).profile.ignored.clear();

    // Marlow takes even money; Robin is asked separately, and declines.
    beginRound("As Kh, Ts 9h", "7c Ad");
    ask(marlow, "bj/insurance", {{"accept", "true"}});
    EXPECT_EQ(marlow.table["state"], "INSURANCE");
    ask(robin, "bj/insurance", {{"accept", "false"}});
    EXPECT_EQ(guest(marlow).chips, 10'200);
    EXPECT_EQ(guest(marlow).counters["blackjacks"], 1);
    EXPECT_EQ(guest(marlow).counters["largestHand"], 200);
    ASSERT_TRUE(waitFor({&robin, &marlow}, [&] { return isTurnOf(robin, robin); }));
    ask(marlow, "bj/hit", {{"hand", "0"}});
    EXPECT_EQ(seatOf(robin, robin)["hands"][0]["cards"].size(), 2u) << "nobody plays another one's hand";
    ask(robin, "bj/stand", {{"hand", "0"}});
    ASSERT_TRUE(waitFor({&robin, &marlow}, [&] { return robin.table["state"] == "DONE"; }));
    EXPECT_EQ(guest(robin).chips, 10'100) << "19 against 18";

    // Marlow, whose turn it is, falls silent: the hand stands when the time is over, and from then on Robin plays alone.
    beginRound("Ts Th, Ts 9h");
    ASSERT_TRUE(waitFor({&robin, &marlow}, [&] { return isTurnOf(robin, marlow); }));
    EXPECT_EQ(game.casino().atStake(guest(marlow))["CHIPS"], 200) << "should the house close now";
    ASSERT_TRUE(waitFor(
        {&robin}, [&] { return isTurnOf(robin, robin); }, 40));
    ask(robin, "bj/stand", {{"hand", "0"}});
    ASSERT_TRUE(waitFor({&robin}, [&] { return robin.table["state"] == "DONE"; }));
    EXPECT_EQ(guest(marlow).chips, 10'400) << "20 against 17";
    EXPECT_EQ(guest(robin).chips, 10'200);
    const auto playAlone = [&] {
        game.casino().plan().wish("cards", Value::map({{"guest", "Ts 9h"}, {"dealer", "7c Td"}}));
        ask(robin, "bj/readyForNextRound");
        ASSERT_TRUE(waitFor(
            {&robin}, [&] { return robin.table["state"] == "BET"; }, 10));
        ask(robin, "bj/bet", {{"amount", "100"}});
        EXPECT_NE(robin.table["state"], "BET");
        ASSERT_TRUE(waitFor(
            {&robin}, [&] { return isTurnOf(robin, robin); }, 25));
        ask(robin, "bj/stand", {{"hand", "0"}});
        ASSERT_TRUE(waitFor({&robin}, [&] { return robin.table["state"] == "DONE"; }));
    };
    playAlone();
    EXPECT_FALSE(seatOf(robin, marlow).isNone());
    game.casino().guest(robin.id)->chips = 10'000;
    waitFor(
        {&robin}, [] { return false; }, 100);
    playAlone();
    EXPECT_TRUE(seatOf(robin, marlow).isNone()) << "the seat is free for others";
    EXPECT_EQ(ask(marlow, "table/get")["game"]["seats"].size(), 0u);
    EXPECT_EQ(guest(marlow).chips, 10'400);
}

// Whoever has just come may think about the first bet as long as anybody else.
TEST_F(BlackjackFriends, WaitForEachOthersFirstBet)
{
    ask(robin, "bj/sit", {{"specId", "5101"}});
    ask(robin, "bj/readyForNextRound");
    ask(marlow, "bj/sitwithfriend", {{"playerId", robin.id}, {"specId", "5101"}});
    ask(marlow, "bj/readyForNextRound");
    ask(robin, "bj/bet", {{"amount", "100"}});
    EXPECT_FALSE(waitFor(
        {&robin, &marlow}, [&] { return robin.table["state"] != "BET"; }, 12));
    ask(marlow, "bj/bet", {{"amount", "200"}});
    EXPECT_EQ(game.casino().atStake(guest(marlow))["CHIPS"], 200);
}

TEST_F(BlackjackFriends, ArePaidWhenTheyGo)
{
    for (const char* way : {"bj/leave", "user/login"}) {
        SCOPED_TRACE(way);
        robin.table = marlow.table = {};
        sitTogether();
        const double before = guest(marlow).xp;
        beginRound("Ts Th, Ts 9h");
        ASSERT_TRUE(waitFor({&robin, &marlow}, [&] { return isTurnOf(robin, marlow); }));
        if (std::string_view(way) == "bj/leave") {
            EXPECT_EQ(ask(marlow, way)["currencies"]["CHIPS"], 10'200);
        } else {
            logIn(marlow); // the client was killed
            ask(robin, "table/get");
            EXPECT_TRUE(seatOf(robin, marlow).isNone()) << "the new client knows nothing of this table";
        }
        EXPECT_EQ(guest(marlow).chips, 10'200) << "20 against 17, at once";
        EXPECT_GT(guest(marlow).xp, before) << "this round was played";
        EXPECT_EQ(game.casino().atStake(guest(marlow))["CHIPS"], 0);
        ASSERT_TRUE(waitFor(
            {&robin}, [&] { return isTurnOf(robin, robin); }, 12))
            << "nobody waits for Marlow";
        ask(robin, "bj/stand", {{"hand", "0"}});
        ASSERT_TRUE(waitFor({&robin}, [&] { return robin.table["state"] == "DONE"; }));
        EXPECT_EQ(guest(robin).chips, 10'100);
        EXPECT_EQ(guest(marlow).chips, 10'200) << "and not twice";
        ask(marlow, "bj/leave");
        ask(robin, "bj/leave");
    }
}
