#include "data/Json.h"
#include "holdem/Hand.h"
#include "support/game/TestGame.h"
#include <set>

using namespace house;

namespace {

// A guest who sends requests without a client, on a clock stepped by the test.
class Inn : public testing::Test {
protected:
    SteppedTime time;
    Casino casino{packedShelf(), time};
    std::string session;
    int tableId = 0, revision = 0;
    double said = 0;

    Inn() { session = casino.admit(casino.open("1001")); }
    ~Inn() override { EXPECT_TRUE(casino.faults().empty()) << casino.faults().front(); }

    Guest& guest() { return *casino.guest("1001"); }
    Value ask(std::string path, std::initializer_list<std::pair<const char*, std::string>> form = {})
    {
        Request request{.method = "POST", .path = "poker/" + path, .session = session};
        for (const auto& [name, value] : form)
            request.form.add(name, value);
        if (tableId) {
            request.form.add("tableId", std::to_string(tableId));
            request.form.add("rev", std::to_string(revision));
            request.form.add("srev", Value(said).toText());
        }
        const Value answer = json::read(casino.answer(request).body.text());
        const Value& game = answer["game"];
        if (game.has("revision")) {
            tableId = game["id"].toInt32();
            revision = game["revision"].toInt32();
            said = game["lastSocialEventTime"].toNumber();
            for (const Value& action : game["actions"].items())
                heard.push_back(action);
        }
        last = game;
        return answer;
    }
    void sitDown(const char* specId, const char* amount)
    {
        EXPECT_EQ(ask("join", {{"specIds", specId}})["status"], "OK");
        EXPECT_EQ(ask("sit", {{"specId", specId}})["status"], "OK");
        EXPECT_EQ(ask("fund", {{"amount", amount}})["status"], "OK");
    }
    // Asks once a second until an action has happened; undefined if it doesn't.
    Value waitFor(const std::function<bool(const Value& action)>& isMeant, int seconds = 120)
    {
        for (; seconds > 0; --seconds) {
            for (size_t at = seenUpTo; at < heard.size(); ++at) {
                if (isMeant(heard[at])) {
                    seenUpTo = at + 1;
                    return heard[at];
                }
            }
            time.step(1);
            ask("get");
        }
        return {};
    }
    Value waitFor(const char* type)
    {
        return waitFor([=](const Value& action) { return action["type"] == Value(type); });
    }
    Value ownTurn()
    {
        const Value seat = last["players"]["1001"]["seatNumber"];
        return waitFor(
            [=](const Value& action) { return action["type"] == Value("PlayerTurnAction") && action["seatNumber"] == seat; });
    }

    std::vector<Value> heard;
    size_t seenUpTo = 0;
    Value last;
};

}

TEST(HoldemCards, AreJudgedByTheBestFive)
{
    struct Case {
        const char *cards, *category, *key, *rank;
    };
    const Case cases[] = {
        {"As Kd 9c 7h 4s 3d 2c", "HIGH_CARD", "rank", "ACE"},
        {"As Ad 9c 9h 4s 4d 2c", "TWO_PAIR", "bottomPair", "NINE"},
        {"As 2d 3c 4h 5s Kd Kc", "STRAIGHT", "high", "FIVE"},
        {"Ks Ad 2c 3h Qs Jd 9c", "HIGH_CARD", "rank", "ACE"}, // a straight can't continue after the ace
        {"2s 3d 4c 5h 6s 7d 8c", "STRAIGHT", "high", "EIGHT"},
        {"2s 4s 6s 8s Ts Qs Qd", "FLUSH", "high", "QUEEN"},
        {"Ks Kd Kc Qh Qs Qd 2c", "FULL_HOUSE", "bottomPair", "QUEEN"},
        {"7s 7d 7c 7h Qs Qd Qc", "QUADS", "rank", "SEVEN"},
        {"As 2s 3s 4s 5s 6d 7d", "STRAIGHT_FLUSH", "high", "FIVE"},
        {"As Ks Qs Js Ts 9s 8s", "ROYAL_FLUSH", "high", "ACE"},
    };
    for (const Case& each : cases) {
        const auto cards = holdem::readCards(each.cards);
        const Value description = holdem::describe(holdem::worthOf(cards));
        EXPECT_EQ(description["category"], each.category) << each.cards;
        EXPECT_EQ(description[each.key], each.rank) << each.cards;
        const auto best = holdem::bestFive(cards);
        EXPECT_EQ(best.size(), 5u);
        EXPECT_EQ(holdem::worthOf(best), holdem::worthOf(cards)) << each.cards;
    }
    EXPECT_THROW(holdem::readCards("As 1d"), DataError);
}

TEST(HoldemHand, PaysEachPotToWhoeverPlayedForIt)
{
    // Stacks of seats 1 to 4; the button is at 4. Bets in their order: the whole bet, or -1 to fold.
    struct Case {
        const char* what;
        std::vector<double> stacks;
        const char *cards, *board;
        std::vector<double> bets;
        std::vector<double> after;
    };
    const Case cases[] = {
        {"everybody folds to the big blind", {100, 100, 100}, "As Ad Ks Kd Qs Qd", "2c 3c 4d 8h 9h", {-1, -1}, {95, 105, 100}},
        {"three pots", {50, 100, 200, 200}, "As Ad Ks Kd Qs Qd Js Jd", "2c 3c 4d 8h 9h", {200, 200, 50, 100}, {200, 150, 200, 0}},
        {"what nobody called comes back", {100, 300}, "As Ad Ks Kd", "2c 3c 4d 8h 9h", {300, 100}, {200, 200}},
        {"the odd chip goes to the first after the button", {35, 35, 35}, "7c 8d Ah 2s Ad 2d", "Kc Qc Jd 5h 4h", {35, -1, 35},
            {30, 38, 37}},
    };
    for (const Case& each : cases) {
        std::vector<holdem::Hand::Player> players;
        for (size_t at = 0; at < each.stacks.size(); ++at)
            players.push_back({.seat = int(at) + 1, .stack = each.stacks[at]});
        std::vector<holdem::Card> deck = holdem::readCards(each.cards);
        for (const holdem::Card card : holdem::readCards(each.board))
            deck.push_back(card);
        holdem::Hand hand(players, int(players.size()), {.small = 5, .big = 10}, deck);
        hand.postBlind(false);
        hand.postBlind(true);
        for (const double bet : each.bets) {
            ASSERT_TRUE(hand.actor()) << each.what;
            bet < 0 ? hand.fold() : hand.bet(bet);
        }
        std::map<int, double> stacks;
        for (;;) {
            hand.refund();
            hand.collect();
            if (hand.isOver())
                break;
            hand.dealBoard();
            ASSERT_FALSE(hand.actor()) << each.what;
        }
        for (const auto& player : hand.players())
            stacks[player.seat] = player.stack;
        for (const auto& payment : hand.payments()) {
            for (const auto& [seat, amount] : payment.payouts)
                stacks[seat] += amount;
        }
        for (size_t at = 0; at < each.after.size(); ++at)
            EXPECT_EQ(stacks[int(at) + 1], each.after[at]) << each.what << ", seat " << at + 1;
    }
}

TEST(HoldemHand, LeavesNothingToNobody)
{
    holdem::Hand hand({{.seat = 1, .stack = 50}, {.seat = 2, .stack = 200}, {.seat = 3, .stack = 200}}, 3,
        {.small = 5, .big = 10}, holdem::readCards("As Ad Ks Kd Qs Qd 2c 3c 4d 8h 9h"));
    hand.postBlind(false);
    hand.postBlind(true);
    for (const double bet : {100, 50, 100})
        hand.bet(bet);
    hand.collect();
    hand.dealBoard();
    ASSERT_EQ(hand.actor()->seat, 2);
    hand.giveUp(3); // both who play for the side pot leave the table
    hand.giveUp(2);
    hand.collect();
    double won = 0;
    for (const auto& payment : hand.payments())
        won += payment.payouts.at(1);
    EXPECT_EQ(won, 250);
}

TEST(HoldemHand, AsksOnlyWhoCanStillLoseOrWin)
{
    using holdem::Hand;
    const std::vector<holdem::Card> deck = holdem::readCards("As Ad Ks Kd Qs Qd 2c 3c 4d 8h 9h");
    const auto begin = [&](std::vector<double> stacks) {
        std::vector<Hand::Player> players;
        for (size_t at = 0; at < stacks.size(); ++at)
            players.push_back({.seat = int(at) + 1, .stack = stacks[at]});
        Hand hand(players, int(players.size()), {.small = 5, .big = 10}, deck);
        hand.postBlind(false);
        hand.postBlind(true);
        return hand;
    };
    EXPECT_FALSE(begin({3, 100}).actor()) << "the small blind covers the last chips of the big one";
    Hand half = begin({8, 100});
    ASSERT_TRUE(half.actor());
    EXPECT_EQ(half.toMatch(), 8) << "and not more than those";
    EXPECT_EQ(half.bet(8).added, 3);
    EXPECT_FALSE(half.actor());

    // The button bets 100, the small blind goes all in with 130, which isn't a full raise, and the big blind calls.
    Hand hand = begin({130, 500, 500});
    hand.bet(100);
    EXPECT_EQ(hand.smallestRaise(), 90);
    hand.bet(130);
    EXPECT_EQ(hand.smallestRaise(), 90) << "the big blind hasn't acted, and may add a full raise";
    hand.bet(130);
    EXPECT_EQ(hand.actor()->seat, 3);
    EXPECT_EQ(hand.toMatch(), 130);
    EXPECT_EQ(hand.smallestRaise(), 0) << "the button may only call";
    EXPECT_EQ(hand.bet(400).total, 130);
    EXPECT_FALSE(hand.actor());

    // The small blind is all in. One of the other two bets, and leaves the table.
    Hand duel = begin({50, 500, 500});
    for (const double bet : {200, 50, 200})
        duel.bet(bet);
    duel.collect();
    duel.dealBoard();
    duel.bet(100);
    ASSERT_EQ(duel.actor()->seat, 3);
    duel.giveUp(2);
    EXPECT_FALSE(duel.actor()) << "seat 3 could only fold, and lose a side pot that is won already";
}

TEST_F(Inn, PaysWhoIsAllInAndLeaves)
{
    casino.plan().wish(
        "hand", json::read(R"({"mine": "Ah Kd", "board": "Ks 8d 3c 6h 2s", "theirs": "7c 2d, Qc 8c, Js 9d, Jh 9c, 4c 4d",
                       "stacks": [900, 900, 900, 900, 900], "acts": "call, call, call, call, call, call, call, call, call"})"));
    sitDown("301", "400");
    ASSERT_FALSE(ownTurn().isNone());
    ask("bet", {{"amount", "400"}});
    EXPECT_NE(heard.back()["type"], "AllIn") << "the others play on at once";
    ask("fund", {{"amount", "200"}}); // for the next hand
    EXPECT_EQ(casino.atStake(guest())["CHIPS"], 400 + 200) << "should the house close now";
    const size_t numOthers = last["players"].size() - 1;
    const Value left = ask("leave");
    EXPECT_EQ(casino.atStake(guest())["CHIPS"], 0);
    EXPECT_EQ(guest().chips, 20'000 + 400 * numOthers) << "nobody has to look on for that";
    EXPECT_EQ(left["currencies"]["CHIPS"], guest().chips);
    time.step(30);
    ask("join", {{"specIds", "301"}}); // lets the table play on
}

TEST_F(Inn, PaysWhoLeavesWhenNobodyCanBetAnyMore)
{
    casino.plan().wish(
        "hand", json::read(R"({"mine": "Ah Ad", "board": "As 8d 3c 6h 2s", "theirs": "7c 2d, Qc 8c, Js 9d, Jh 9c, 4c 4d",
                       "stacks": [100, 160, 200, 100, 100], "acts": "bet 400, bet 400, bet 400, bet 400, bet 400"})"));
    sitDown("301", "400");
    ASSERT_FALSE(ownTurn().isNone());
    ask("bet", {{"amount", "200"}}); // covers all others
    ASSERT_FALSE(waitFor("CollectBets").isNone());
    ask("leave");
    EXPECT_GT(guest().chips, 20'000);
}

TEST_F(Inn, HelpsWhoeverHasLostAll)
{
    for (const char* moment : {"EndOfRound", "PotResult"}) { // the guest stays until the end of the hand, or leaves before
        casino.plan().wish(
            "hand", json::read(R"({"mine": "7c 2d", "board": "As Ac 3c 6h 2s", "theirs": "Ah Ad, 9c 9d, Kh Qh, 4c 8h, 5h 5d",
                           "stacks": [400, 400, 400, 400, 400], "acts": "call, call, call, call, call, call, call, call, call"})"));
        guest().chips = 400;
        guest().help.hasChips = false;
        sitDown("301", "400");
        ASSERT_FALSE(ownTurn().isNone());
        ask("bet", {{"amount", "400"}});
        EXPECT_FALSE(guest().help.hasChips) << "the guest may win";
        ASSERT_FALSE(waitFor(moment).isNone());
        ask("leave");
        EXPECT_EQ(guest().chips, 0);
        EXPECT_TRUE(guest().help.hasChips) << moment;
    }
}

TEST_F(Inn, PlaysTheHandThatIsWished)
{
    casino.plan().wish("hand", "Ah Kd | Ks 8d 3c 6h 2s | 7c 2d, Qc 8c, Js 9d");
    sitDown("301", "400");
    EXPECT_EQ(guest().chips, 19'600);
    ASSERT_FALSE(ownTurn().isNone());
    EXPECT_EQ(ask("get")["privateData"]["holeCards"]["cards"], Value::list({"Ah", "Kd"}));
    Value result;
    while (result.isNone()) {
        ask("bet", {{"amount", "0"}});
        result = waitFor([&](const Value& action) {
            return action["type"] == Value("PotResult")
                || (action["type"] == Value("PlayerTurnAction") && action["seatNumber"] == last["players"]["1001"]["seatNumber"]);
        });
        ASSERT_FALSE(result.isNone());
        if (result["type"] == Value("PlayerTurnAction"))
            result = {};
    }
    const std::string seat = last["players"]["1001"]["seatNumber"].toText();
    EXPECT_GT(result["payouts"][seat].toNumber(), 0) << json::write(result);

    ASSERT_FALSE(waitFor("Shuffle").isNone());
    Request profile{.method = "POST", .path = "common/playerProfile", .session = session};
    profile.form.add("playerId", "1001");
    const Value stats = json::read(casino.answer(profile).body.text())["stats"]["gameStats"][0]["stats"];
    EXPECT_EQ(stats["POKER_ROUNDS_PLAYED"], 1);
    EXPECT_EQ(stats["POKER_TOTAL_WINS"], 1);
    EXPECT_GE(stats["POKER_CHECK"].toNumber() + stats["POKER_CALL"].toNumber(), 4) << "one in each betting round";
    ask("leave");
    EXPECT_GT(guest().chips, 20'000);
    EXPECT_FALSE(last["players"].has("1001"));
    ask("leave");
    EXPECT_EQ(last["status"], Value());
}

// The server waits as long as the client's countdown, which is shorter at fast tables, and a moment more.
TEST_F(Inn, ActsForWhoeverIsSilent)
{
    for (const auto& [table, patience] : {std::pair("305", 10), std::pair("301", 17)}) {
        tableId = revision = 0;
        heard.clear();
        seenUpTo = 0;
        sitDown(table, "200");
        const Value turn = ownTurn();
        ASSERT_FALSE(turn.isNone());
        const Value act = waitFor([&](const Value& action) { return action["auto"].truth(); });
        EXPECT_EQ(act["seatNumber"], turn["seatNumber"]);
        EXPECT_EQ((act["timestamp"].toNumber() - turn["timestamp"].toNumber()) / 1000, patience) << table;
    }
}

// Clients show the time that their table's spec gives to players who sit out, and start it anew when they come back.
TEST_F(Inn, CountsTheTimeThatIsShown)
{
    ask("sit", {{"specId", "322"}});
    ask("fund", {{"amount", "500"}});
    const Value& cup = casino.shelf().spec("PokerTournamentTableSpec", 322);
    const int absent = cup["absentTurnTimeout"].toInt32() / 1000, present = cup["turnTimeout"].toInt32() / 1000;
    constexpr int grace = 5; // for the line, and because the table is a little ahead
    const auto hasActed
        = [&](int seconds) { return !waitFor([](const Value& action) { return action["auto"].truth(); }, seconds).isNone(); };
    ASSERT_FALSE(ownTurn().isNone());
    ask("sitOut");
    EXPECT_FALSE(hasActed(absent));
    ask("back");
    EXPECT_FALSE(hasActed(present));
    ask("sitOut");
    EXPECT_TRUE(hasActed(1)) << "nobody waits for a second change of mind";
    ask("back");
    ASSERT_FALSE(ownTurn().isNone());
    ask("sitOut");
    EXPECT_TRUE(hasActed(absent + grace));
}

TEST_F(Inn, LetsWhoHasPlayedLongEnoughEndTheHand)
{
    sitDown("301", "400");
    ASSERT_FALSE(ownTurn().isNone());
    guest().settings.set("rg", Value::map({{"sessionTimeLimit", 15}}));
    guest().playTime.session = 15 * 60'000.;
    EXPECT_EQ(ask("get")["status"], "OK") << "the guest still has cards";
    ask("fold");
    Value answer;
    for (int i = 0; i < 120 && answer["status"] != Value("FAIL"); ++i) {
        time.step(1);
        answer = ask("get");
    }
    EXPECT_EQ(answer["message"], "responsible_gaming_time_limits_exceeded");
    EXPECT_TRUE(casino.atStake(guest()).empty());
    EXPECT_GT(guest().chips, 19'900) << "the chips come along";
}

TEST_F(Inn, SendsOnlyTheEmojiThatOneOwns)
{
    sitDown("301", "400");
    const double chips = guest().chips;
    ask("sendEmoji", {{"seatNumber", "2"}, {"emojiId", "21"}});
    EXPECT_EQ(guest().chips, chips) << "the guest was never given the third package";
    guest().zolts = 15;
    ask("unlockEmojiPackage", {{"seatNumber", "1"}, {"emojiId", "3"}});
    EXPECT_EQ(guest().zolts, 0);
    EXPECT_EQ(guest().record()["unlockedEmojiPacks"], Value::list({1, 2, 3}));
    ask("sendEmoji", {{"seatNumber", "2"}, {"emojiId", "21"}});
    EXPECT_EQ(guest().chips, chips - 50);
    EXPECT_FALSE(waitFor([](const Value& action) { return action["texture"] == Value("Ace"); }).isNone());
}

// The game's text field takes 200 characters.
TEST_F(Inn, HearsLongLinesInAnyScript)
{
    sitDown("301", "400");
    std::string line;
    for (int i = 0; i < 200; ++i)
        line += "ж";
    EXPECT_EQ(ask("chat", {{"message", line}})["status"], "OK");
}

TEST_F(Inn, KnowsWhoSitsTogether)
{
    sitDown("301", "400");
    EXPECT_GT(last["players"].size(), 2u);
    for (const auto& [id, player] : last["players"].entries())
        EXPECT_EQ(guest().holdem.tableWith(player["userId"])["gameSpecId"], 301) << player["userId"].text();
    EXPECT_TRUE(guest().holdem.tableWith("nobody").isNone());
    ask("leave");
    EXPECT_TRUE(guest().holdem.tableWith("1001").isNone());
}

TEST_F(Inn, SeatsNobodyAtTwoTables)
{
    std::set<std::string> players;
    const Value games = ask("availablegames")["games"];
    ASSERT_GT(games.size(), 6u);
    for (const Value& game : games.items()) {
        for (const Value& player : game["playerIds"].items()) {
            EXPECT_TRUE(players.insert(player["userId"].toText()).second) << player["fullName"].toText();
            EXPECT_NE(player["userId"], Value("902")) << "this friend isn't online";
        }
    }
}

TEST_F(Inn, CountsNoHandForWhoHasJustComeIn)
{
    ASSERT_EQ(ask("join", {{"specIds", "301"}})["status"], "OK");
    waitFor("RoundStarts");
    ask("sit", {{"specId", "301"}});
    ask("fund", {{"amount", "400"}});
    waitFor("EndOfRound");
    EXPECT_EQ(guest().counters["rounds"], 0) << "the chips were bought, not won";
    waitFor("EndOfRound");
    EXPECT_EQ(guest().counters["rounds"], 1);

    // The guest stands up during a hand, and sits down again.
    ASSERT_FALSE(ownTurn().isNone());
    const std::string seat = last["players"]["1001"]["seatNumber"].toText();
    ask("leave");
    ask("sit", {{"specId", "301"}, {"seatNumber", seat}});
    EXPECT_EQ(last["players"]["1001"]["seatNumber"], Value(seat).toNumber()) << "nobody has taken it";
    ask("fund", {{"amount", "400"}});
    waitFor("EndOfRound");
    EXPECT_EQ(guest().counters["rounds"], 1);
}

TEST_F(Inn, BringsChipsToWhoeverHasFolded)
{
    sitDown("301", "250");
    ASSERT_FALSE(ownTurn().isNone());
    const auto stack = [&] { return last["players"]["1001"]["balance"].toNumber(); };
    EXPECT_EQ(ask("fund", {{"amount", "100"}})["status"], "OK");
    EXPECT_LE(stack(), 250) << "the guest has cards";
    ask("fold");
    ask("get");
    EXPECT_GT(stack(), 300) << "the guest would buy them again";

    // Who is all in gets them after the hand.
    ASSERT_FALSE(ownTurn().isNone());
    ask("bet", {{"amount", "400"}});
    ask("fund", {{"amount", "200"}});
    const Value end = waitFor("EndOfRound");
    const auto own = std::ranges::find_if(
        end["seatSummaries"].items(), [](const Value& each) { return each["player"]["userId"] == Value("1001"); });
    ASSERT_NE(own, end["seatSummaries"].items().end());
    EXPECT_EQ((*own)["chips"], waitFor([&](const Value& action) {
        return action["type"] == Value("Fund") && action["seatNumber"] == (*own)["seatNumber"];
    })["amount"])
        << "a stack that is filled up automatically would get too many";
}

TEST_F(Inn, MakesRoomForFriends)
{
    sitDown("301", "400");
    std::vector<std::string> sessions = {session};
    for (const char* id : {"1002", "1003", "1004"}) {
        sessions.push_back(casino.admit(casino.open(id)));
        const auto isSeated = [&] {
            for (const std::string& each : sessions) {
                session = each;
                ask("get");
            }
            return ask("sit", {{"specId", "301"}})["status"] == Value("OK");
        };
        for (int seconds = 180; seconds > 0 && !isSeated(); --seconds)
            time.step(1);
        EXPECT_EQ(ask("fund", {{"amount", "400"}})["status"], "OK") << id;
    }
}

TEST_F(Inn, TellsEachGuestTheirOwnChances)
{
    casino.plan().wish("hand", "Ah Ad | Ks 8d 3c 6h 2s | 7c 2d, 7d 2c, 7h 2h, 9c 4d, 9d 4c");
    sitDown("301", "400");
    const std::string first = std::exchange(session, casino.admit(casino.open("1002")));
    sitDown("301", "400");
    ASSERT_FALSE(waitFor("DealToPlayers").isNone());
    const auto chance = [&](const std::string& whose) {
        session = whose;
        return ask("get")["privateData"]["winPercentage"].toNumber();
    };
    const double poor = chance(session), good = chance(first);
    EXPECT_GT(good, 2 * poor);
}

// Random requests of a guest, for hours.
TEST_F(Inn, KeepsItsBooksWhateverAGuestDoes)
{
    const std::map<std::string, std::set<std::string>> declared = {{"INITIAL", {"SHUFFLING"}}, {"WAITING", {"SHUFFLING"}},
        {"SHUFFLING", {"START_ROUND"}}, {"START_ROUND", {"MOVE_DEALER_BUTTON"}},
        {"MOVE_DEALER_BUTTON", {"SMALL_BLIND", "END_ROUND"}}, {"SMALL_BLIND", {"BIG_BLIND"}}, {"BIG_BLIND", {"POST_BLINDS"}},
        {"POST_BLINDS", {"DEAL_PLAYER_CARDS"}}, {"DEAL_PLAYER_CARDS", {"NORMAL_BETTING_ROUND"}},
        {"NORMAL_BETTING_ROUND", {"PLAYER_TURN", "END_BETTING_ROUND"}}, {"PLAYER_TURN", {"PLAYER_TURN", "END_BETTING_ROUND"}},
        {"END_BETTING_ROUND", {"DECLARE_WINNERS", "NORMAL_BETTING_ROUND"}}, {"DECLARE_WINNERS", {"PLAYER_REVEAL", "END_ROUND"}},
        {"PLAYER_REVEAL", {"PLAYER_REVEAL", "END_ROUND"}}, {"END_ROUND", {"WAITING"}}};
    Random dice(uint64_t(testing::UnitTest::GetInstance()->random_seed()) + 3);
    sitDown("301", "400");
    int hands = 0, roundOfLeave = 0; // the round in which a bet was left behind
    double sum = 0;
    const auto lying = [&] {
        double sum = 0;
        for (const auto& [id, player] : last["players"].entries())
            sum += player["balance"].toNumber() + player["bet"].toNumber();
        for (const Value& pot : last["pots"].items())
            sum += pot["value"].toNumber();
        return sum;
    };
    for (int second = 0; second < 40'000 && !HasFailure(); ++second) {
        const size_t before = heard.size();
        const int round = last["round"].toInt32();
        guest().lastAct = casino.now(); // otherwise the guest would have to log in on the next day
        const double deed = dice.uniform();
        if (deed < 0.15)
            ask("bet", {{"amount", std::to_string(dice.whole(0, 500))}});
        else if (deed < 0.17)
            ask("fold");
        else if (deed < 0.18)
            ask("reveal", {{"revealType", "REVEAL_LEFT"}});
        else if (deed < 0.182)
            ask("fund", {{"amount", "100"}});
        else if (deed < 0.184) {
            ask("leave");
            EXPECT_FALSE(last["players"].has("1001"));
        } else if (deed < 0.19) {
            ask("sit", {{"specId", "301"}});
            ask("fund", {{"amount", "400"}});
            guest().chips = std::max(guest().chips, 5000.0);
        } else if (deed < 0.191)
            time.step(60); // sends nothing for a minute
        else
            ask("get");
        time.step(1);
        bool hasMoneyMoved = round != last["round"].toInt32();
        for (size_t at = std::max<size_t>(before, 1); at < heard.size(); ++at) {
            const Value &action = heard[at], &earlier = heard[at - 1];
            const std::string type = action["type"].toText();
            if (action["revision"].toInt32() != earlier["revision"].toInt32() + 1
                || action["timestamp"].toNumber() < earlier["timestamp"].toNumber())
                ADD_FAILURE() << json::write(earlier) << "\n" << json::write(action);
            hands += type == "EndOfRound";
            if (type == "StandUp")
                roundOfLeave = action["round"].toInt32();
            hasMoneyMoved = hasMoneyMoved || type == "Fund" || type == "PokerSit" || type == "StandUp" || type == "EndOfRound";
            if (type == "StateChange" && !declared.at(action["from"].toText()).contains(action["to"].toText()))
                ADD_FAILURE() << json::write(action);
        }
        // The sum of chips on the table only changes when a player brings or takes some.
        if (!hasMoneyMoved && last["seats"].size() && sum && roundOfLeave != last["round"].toInt32()) {
            EXPECT_EQ(lying(), sum) << json::write(last);
        }
        sum = last["seats"].size() ? lying() : 0;
    }
    EXPECT_GT(hands, 500);
}

TEST_F(Inn, HoldsATournamentToItsEnd)
{
    ask("sit", {{"specId", "321"}});
    ask("leave");
    EXPECT_EQ(guest().holdem.entries, 1) << "who hasn't paid gets nothing back";
    EXPECT_EQ(ask("sit", {{"specId", "321"}})["status"], "OK");
    EXPECT_EQ(last["tournamentState"], "STARTING");
    EXPECT_EQ(ask("fund", {{"amount", "1"}})["status"], "OK");
    EXPECT_EQ(guest().holdem.entries, 0);
    ASSERT_FALSE(waitFor("TournamentStarts").isNone());
    const std::string seat = last["players"]["1001"]["seatNumber"].toText();
    std::set<int> places;
    for (int second = 0; second < 4000 && places.size() < 6; ++second) {
        ask("bet", {{"amount", "100000"}}); // all in
        time.step(1);
        for (; seenUpTo < heard.size(); ++seenUpTo) {
            if (heard[seenUpTo]["type"] == Value("TournamentStanding"))
                places.insert(heard[seenUpTo]["place"].toInt32());
        }
    }
    EXPECT_EQ(places, (std::set<int>{1, 2, 3, 4, 5, 6}));
    EXPECT_FALSE(waitFor("TournamentComplete").isNone());
    const double prize = last["players"]["1001"]["tournamentPrizeEarning"].toNumber();
    EXPECT_EQ(guest().chips, 20'000 + prize);
    ask("sit", {{"specId", "321"}}); // the client has started anew, and doesn't know the end
    EXPECT_EQ(waitFor("TournamentStanding")["player"]["userId"], "1001");

    time.step(86400);
    tableId = 0;
    session = casino.admit(guest());
    ask("sit", {{"specId", "321"}});
    EXPECT_EQ(ask("fund", {{"amount", "1"}})["status"], "OK") << "each day has a free entry";
}

TEST_F(Inn, BeginsATournamentWithoutWhoDoesNotPay)
{
    ask("sit", {{"specId", "321"}});
    ask("fund", {{"amount", "1"}});
    const int cup = std::exchange(tableId, 0);
    const std::string first = std::exchange(session, casino.admit(casino.open("1002")));
    EXPECT_EQ(ask("sit", {{"specId", "321"}})["game"]["id"], cup) << "who enters the same tournament meets there";
    EXPECT_TRUE(casino.guest("1002")->holdem.running().isNone()) << "they aren't in it yet, and may go back";
    session = first;
    EXPECT_FALSE(waitFor("TournamentStarts").isNone());
    EXPECT_EQ(last["players"].size(), 6u);
    EXPECT_FALSE(last["players"].has("1002"));
}

// The client has started anew, and knows nothing of the turn that has begun.
TEST_F(Inn, AsksWhoeverComesBackToATournament)
{
    casino.plan().wish("full", true);
    ask("sit", {{"specId", "321"}});
    ask("fund", {{"amount", "1"}});
    ASSERT_FALSE(ownTurn().isNone()); // the guest misses it
    const Value turn = ownTurn();
    ask("sit", {{"specId", "321"}});
    EXPECT_EQ(last["players"]["1001"]["idleCount"], 0);
    time.step(1);
    ask("get");
    EXPECT_EQ(heard.back()["type"], "PlayerTurnAction");
    EXPECT_GT(heard.back()["revision"].toInt32(), turn["revision"].toInt32());

    const int cup = std::exchange(tableId, 0);
    ask("sit", {{"specId", "301"}});
    EXPECT_EQ(ask("fund", {{"amount", "400"}})["status"], "OK");
    session = casino.admit(guest());
    EXPECT_EQ(guest().chips, 20'000);
    EXPECT_EQ(guest().holdem.running()["gameId"], cup) << "the seat waits while the guest plays elsewhere";
}

// The guest folds each hand, and the others lose all they have.
TEST_F(Inn, PutsThePrizeOfWhoeverIsSilentIntoTheInbox)
{
    ask("sit", {{"specId", "321"}});
    ask("fund", {{"amount", "1"}});
    tableId = 0;
    session = casino.admit(casino.open("1002"));
    ask("sit", {{"specId", "321"}});
    ask("fund", {{"amount", "1"}});
    const double before = guest().chips;
    for (int second = 0; second < 4000 && last["tournamentState"] != Value("COMPLETE"); ++second) {
        ask("bet", {{"amount", "100000"}}); // all in
        time.step(1);
    }
    ASSERT_EQ(last["players"]["1001"]["tournamentPrizeEarning"], 500);
    EXPECT_EQ(guest().chips, before);
    ASSERT_EQ(guest().inbox.rewards.size(), 1u);
    EXPECT_EQ(guest().inbox.rewards[0]["chips"], 500);
}

// The second place has a prize, the last one hasn't.
TEST_F(Inn, PlacesWhoHadMoreChipsBeforeTheOthers)
{
    for (const char* bet : {"bet 100, ", "bet 1000, "}) {
        std::string acts; // each neighbour bets once
        for (int act = 0; act < 20; ++act)
            acts += act < 5 ? bet : "call, ";
        casino.plan().wish("hand",
            Value::map({{"mine", "7c 2d"}, {"board", "As 8d 3c 6h 2s"}, {"theirs", "Ah Ad, Qc 8c, Js 9d, Jh 9c, 4c 4d"},
                {"acts", acts}}));
    }
    ask("sit", {{"specId", "322"}});
    ask("fund", {{"amount", "500"}});
    ASSERT_FALSE(ownTurn().isNone());
    ask("fold"); // all others lose a hundred chips to the same player, who then wins all from everybody
    ASSERT_FALSE(waitFor("EndOfRound").isNone());
    ASSERT_FALSE(ownTurn().isNone());
    ask("bet", {{"amount", "1000"}});
    ASSERT_FALSE(waitFor("TournamentComplete").isNone());
    EXPECT_EQ(guest().chips, 20'000 - 500 + 1050);
}

TEST_F(Inn, GivesTheCupToWhoLeavesWithTheLastPot)
{
    for (const char* moment : {"CollectBets", "PotResult", "EndOfRound"}) {
        SCOPED_TRACE(moment);
        casino.plan().wish(
            "hand", json::read(R"({"mine": "Ah Ad", "board": "As 8d 3c 6h 2s", "theirs": "7c 2d, Qc 8c, Js 9d, Jh 9c, 4c 4d",
                           "acts": "bet 1000, bet 1000, bet 1000, bet 1000, bet 1000"})"));
        const double before = guest().chips;
        tableId = 0;
        ask("sit", {{"specId", "322"}});
        ask("fund", {{"amount", "500"}});
        ASSERT_FALSE(waitFor("TournamentStarts").isNone());
        ASSERT_FALSE(ownTurn().isNone());
        ask("bet", {{"amount", "1000"}});
        ASSERT_FALSE(waitFor(moment).isNone());
        ask("leave");
        EXPECT_EQ(guest().chips, before - 500 + 1950);
    }
}
