#include "Guest.h"
#include "blackjack/Regatta.h"
#include "blackjack/Returns.h"
#include "data/Json.h"
#include "support/game/TestGame.h"
#include <set>

using namespace house::blackjack;

namespace {

// The table as a client sees it by playing back all actions.
struct Seen {
    struct Hand {
        Value cards = Value::list(), values = Value::list();
        double bet = 0;
        bool isLost = false;
    };
    struct Seat {
        std::string player;
        double chips = 0, xp = 0;
        std::vector<Hand> hands{1};
    };
    std::map<int, Seat> seats{{0, {}}};
    int revision = -1;

    static Seen read(const Value& game)
    {
        Seen seen{.revision = game["revision"].toInt32()};
        seen.seats[0].hands[0] = {game["dealerCards"], game["dealerHandValues"]};
        for (const Value& seat : game["seats"].items()) {
            Seat& read = seen.seats[seat["seatNumber"].toInt32()] = {.player = seat["player"]["userId"].toText(),
                .chips = seat["chips"].toNumber(),
                .xp = seat["xp"].toNumber(),
                .hands = {}};
            for (const Value& hand : seat["hands"].items())
                read.hands.push_back({hand["cards"], hand["handValues"], hand["bet"].numberOr(0)});
        }
        return seen;
    }

    void play(const Value& game)
    {
        double time = 0;
        for (const Value& action : game["actions"].items()) {
            ASSERT_GT(action["revision"].toInt32(), revision);
            ASSERT_GE(action["timestamp"].toNumber(), time);
            revision = action["revision"].toInt32();
            time = action["timestamp"].toNumber();
            play(action["type"].text(), action);
        }
        EXPECT_EQ(revision, game["revision"].toInt32());
    }

    void play(std::string_view type, const Value& action)
    {
        Seat& seat = seats[action["seat"].toInt32()];
        const size_t number = size_t(action["hand"].numberOr(0));
        if (seat.hands.size() <= number)
            seat.hands.resize(number + 1);
        Hand& hand = seat.hands[number];
        if (action.has("chips") && action["seat"].truth())
            seat.chips = action["chips"].toNumber();
        if (type == "BetAction")
            hand.bet = action["betAmount"].toNumber();
        else if (type == "DealAction") {
            hand.cards.add(action["card"]);
            hand.values = action["handValues"];
        } else if (type == "RevealCardAction") {
            hand.cards.setAt(action["cardNumber"].toInt32(), action["card"]);
            hand.values = action["handValues"];
        } else if (type == "DoubleDownAction")
            hand.bet = action["newBet"].toNumber();
        else if (type == "SurrenderAction")
            hand.bet /= 2;
        else if (type == "BustAction" || type == "LoseAction")
            hand.isLost = true;
        else if (type == "SplitAction") {
            ASSERT_EQ(hand.cards.size(), 2u);
            EXPECT_EQ(hand.cards[1], action["newCard"]);
            const double bet = hand.bet;
            const size_t other = size_t(action["newHandNumber"].toNumber());
            hand.cards = Value::list({hand.cards[0]});
            hand.values = action["handValues"];
            ASSERT_EQ(seat.hands.size(), other);
            seat.hands.push_back({Value::list({action["newCard"]}), action["newHandValues"], bet});
        } else if (type == "LeaveAction")
            seats.erase(action["seatNumber"].toInt32());
        else if (type == "SitAction")
            seats[action["toSeat"].toInt32()] = {.player = action["player"]["userId"].toText(),
                .chips = action["chips"].toNumber(),
                .xp = action["xp"].toNumber()};
        else if (type == "ChipsAddedAction") {
            for (auto& [at, each] : seats) {
                if (each.player == action["userId"].text())
                    each.chips = action["total"].toNumber();
            }
        } else if (action.has("startingChips")) {
            for (auto& [at, each] : seats)
                each.chips = action["startingChips"].toNumber();
        } else if (type == "EndOfRoundAction") {
            for (const Value& summary : action["seatSummaries"].items()) {
                Seat& paid = seats[summary["seatNumber"].toInt32()];
                paid.xp = summary["xp"].toNumber();
                paid.chips = summary["chips"].toNumber();
            }
            for (auto& [at, each] : seats)
                each.hands = {{}};
        }
    }
};

void expectSame(Seen& played, const Value& game)
{
    const Seen told = Seen::read(game);
    for (const auto& [number, seat] : told.seats) {
        SCOPED_TRACE(number);
        ASSERT_TRUE(played.seats.contains(number));
        const Seen::Seat& own = played.seats[number];
        ASSERT_EQ(own.hands.size(), seat.hands.size());
        for (size_t hand = 0; hand < seat.hands.size(); ++hand) {
            EXPECT_EQ(own.hands[hand].cards, seat.hands[hand].cards);
            EXPECT_TRUE(own.hands[hand].isLost || own.hands[hand].bet == seat.hands[hand].bet) << "the dealer takes lost bets";
            EXPECT_EQ(own.hands[hand].values, seat.hands[hand].values);
        }
        EXPECT_EQ(own.chips, number ? seat.chips : own.chips);
        EXPECT_TRUE(!number || own.xp == seat.xp || game["specId"] == 5109) << "prizes come with the player's record";
    }
    EXPECT_EQ(played.seats.size(), told.seats.size());
}

struct Button {
    const char* name;
    Play play;
};
constexpr Button buttons[]
    = {{"STAND", Stand}, {"HIT", Hit}, {"DOUBLE_DOWN", Double}, {"SPLIT", Split}, {"SURRENDER", Surrender}};

}

TEST(Blackjack, PaysBackWhatTheRoomsPromise)
{
    struct Case {
        int room;
        Temper temper;
        double returns;
    };
    for (const Case& expected :
        {Case{5101, Temper::Wise, 100}, {5102, Temper::Wise, 100}, {5103, Temper::Wise, 100.1}, {5101, Temper::Lively, 99.5}})
        EXPECT_NEAR(returns(expected.temper, TableRules::read(packedShelf().spec("TableSpec", expected.room)), 600'000, 5),
            expected.returns, 0.4)
            << expected.room;
}

// What the rules dialog promises is what the house does.
TEST(Blackjack, PlaysByTheRulesOfTheTable)
{
    const auto handOf = [](std::string_view ids, bool isSplit = false) {
        Hand hand;
        hand.isSplit = isSplit;
        for (Card card : readCards(ids))
            hand.take(card);
        return hand;
    };
    struct Choice {
        const char* rules;
        const char* cards;
        int hands; // the player has so many
        unsigned plays;
    };
    for (const Choice& each : {Choice{"{}", "8s 8d", 1, Stand | Hit | Double | Split}, {"{}", "8s 8d", 4, Stand | Hit | Double},
             {R"({"maxSplits": 0})", "8s 8d", 1, Stand | Hit | Double}, {R"({"maxSplits": 1})", "8s 8d", 2, Stand | Hit | Double},
             {R"({"maxSplits": 9})", "8s 8d", 4, Stand | Hit | Double}, {"{}", "As Ad", 2, Stand | Hit | Double | Split},
             {R"({"allowSplitAces": false})", "As Ad", 1, Stand | Hit | Double | Split},
             {R"({"allowSplitAces": false})", "As Ad", 2, Stand | Hit | Double},
             {R"({"allowHitSplitAces": false})", "As 5d", 2, Stand}, {R"({"doubleAfterSplit": false})", "8s 3d", 2, Stand | Hit},
             {R"({"playerDoubleDown": "AT_LEAST_9"})", "5s 3d", 1, Stand | Hit},
             {R"({"playerDoubleDown": "AT_LEAST_9"})", "5s 4d", 1, Stand | Hit | Double},
             {R"({"playerDoubleDown": "AT_LEAST_10"})", "5s 4d", 1, Stand | Hit},
             {R"({"surrender": "EARLY"})", "9s 7d", 1, Stand | Hit | Double | Surrender}}) {
        const TableRules rules = TableRules::read(json::read(each.rules));
        EXPECT_EQ(allowed(handOf(each.cards, each.hands > 1), each.hands, 50, 1000, rules), each.plays)
            << each.rules << " " << each.cards << " " << each.hands;
    }

    const TableRules usual = TableRules::read(json::read("{}")),
                     other
        = TableRules::read(json::read(
            R"({"blackjackPayout": 1.2, "splitBlackjackPayout": 1.5, "dealerHitsSoft": false, "dealerHitBelow": 18})"));
    EXPECT_EQ(blackjackPays(handOf("As Kd"), 75, usual), 113) << "in whole chips";
    EXPECT_EQ(blackjackPays(handOf("As Kd", true), 75, usual), 75);
    EXPECT_EQ(blackjackPays(handOf("As Kd"), 35, other), 42);
    EXPECT_EQ(blackjackPays(handOf("As Kd", true), 50, other), 75);
    EXPECT_TRUE(dealerDraws(handOf("As 6d"), usual)) << "a soft 17";
    EXPECT_FALSE(dealerDraws(handOf("As 6d Td"), usual));
    EXPECT_TRUE(dealerDraws(handOf("Ts 7d"), other));
    EXPECT_FALSE(dealerDraws(handOf("As 7d"), other));

    const Value spec = packedShelf().spec("TableSpec", 5101);
    const auto with = [&](const char* rule, Value value) {
        Value changed = spec;
        changed.set(rule, std::move(value));
        return returns(Temper::Wise, TableRules::read(changed), 300'000, 5);
    };
    const double before = returns(Temper::Wise, TableRules::read(spec), 300'000, 5);
    EXPECT_LT(with("blackjackPayout", 1.2), before - 1);
    EXPECT_LT(with("dealerHitsSoft", true), before);
}

// Where the dealer takes the second card after all turns, a blackjack and an insurance wait for it.
TEST(Blackjack, WaitsForTheDealersLateCard)
{
    Value spec = packedShelf().spec("TableSpec", 5101);
    spec.set("dealerDeltHoleCard", false);
    struct Round {
        const char *guest, *open, *next;
        bool insures;
        double won;
    };
    for (const Round& each :
        {Round{"As Kd", "Ad", "Th", false, 0}, {"As Kd", "Td", "9h", false, 150}, {"As Kd", "7d", "Th", false, 150},
            {"Ts 9d", "Ad", "Th", true, 0}, {"Ts 9d", "Ad", "7h", true, 50}, {"Ts 9d", "Td", "Ah", false, -100}}) {
        SCOPED_TRACE(std::string(each.guest) + " against " + each.open + " " + each.next);
        double now = 1.7e12;
        house::Guest guest(packedShelf(), "1001", "KESTRIMO_GAMES", now);
        const double before = guest.chips = 1000;
        Table table(packedShelf(), spec, {.id = 7001, .now = now, .neighbours = {}});
        table.sit(guest);
        table.wish = [&](int) {
            return house::CardWish{.guest = each.guest, .dealer = std::string("2c ") + each.open, .next = each.next};
        };
        table.ready(guest);
        table.bet(guest, 100);
        for (int seconds = 0; seconds < 60 && !table.isBetween(); ++seconds) {
            table.visit(guest, now += 1000);
            const Value game = table.record(guest, -1, 0);
            EXPECT_LE(game["state"] == Value("PLAY") ? game["dealerCards"].size() : 0, 1u);
            if (game["state"] == Value("INSURANCE"))
                table.insure(guest, each.insures);
            else if (game["state"] == Value("PLAY"))
                table.play(guest, Stand, -1);
        }
        EXPECT_EQ(guest.chips, before + each.won);
    }
}

TEST(Blackjack, SeatsNobodyBesideTheirOwnPicture)
{
    const Value people = packedShelf().json("people.json")["people"];
    for (uint64_t seed = 0; seed < 40; ++seed) {
        double now = 1.7e12;
        house::Guest first(packedShelf(), "1001", "FACEBOOK", now), second(packedShelf(), "1002", "FACEBOOK", now);
        first.picture = people[1]["picture"].toText();
        second.picture = people[2]["picture"].toText();
        Table table(packedShelf(), packedShelf().spec("TableSpec", 5101), {.id = 7001, .now = now, .seed = seed});
        const auto expectDifferent = [&] {
            std::set<std::string> pictures;
            const Value seats = table.record(first, -1, 0)["seats"];
            for (const Value& seat : seats.items())
                EXPECT_TRUE(pictures.insert(seat["player"]["imageUrl"].toText()).second) << seed;
            EXPECT_GE(seats.size(), 3u);
        };
        table.sit(first);
        expectDifferent();
        table.sit(second);
        table.ready(first); // a neighbour who is already there goes before the next round
        expectDifferent();
    }
}

// After random plays, playing back all that a guest was told must lead to the table's current state. Where friends sit together,
// each also leaves now and then, or is silent for a while.
TEST(Blackjack, WhatIsToldLeadsToTheTable)
{
    struct Player {
        explicit Player(const char* id, double now)
            : guest(packedShelf(), id, "KESTRIMO_GAMES", now)
        {
        }
        house::Guest guest;
        Seen seen;
        double silentUntil = 0;
    };
    struct Case {
        int room, players, rounds;
    };
    Random dice(3);
    double now = 1.7e12;
    int most = 0;
    for (const Case& each :
        {Case{5101, 1, 800}, {5102, 1, 800}, {5103, 1, 800}, {9999, 1, 800}, {5109, 1, 30}, {5101, 2, 400}, {5101, 3, 250}}) {
        SCOPED_TRACE(std::to_string(each.room) + " with " + std::to_string(each.players));
        const Value& spec = packedShelf().spec("TableSpec", each.room);
        const Table::Settings settings{.id = 7001, .now = now};
        Player first("1001", now), second("1002", now), third("1003", now);
        Player* const players[] = {&first, &second, &third};
        const std::unique_ptr<Table> table = each.room == 5109
            ? std::make_unique<Regatta>(packedShelf(), spec, first.guest, settings, house::TournamentEntry())
            : std::make_unique<Table>(packedShelf(), spec, settings);
        const auto sit = [&](Player& player) {
            ASSERT_TRUE(table->sit(player.guest));
            player.seen = Seen::read(table->record(player.guest, -1, 0));
        };
        sit(first);
        for (int request = 0; request < 12'000 && !HasFailure(); ++request) {
            now += dice.uniform() * (dice.uniform() < 0.01 ? 40'000 : 2500);
            Player& player = *players[dice.whole(0, each.players - 1)];
            house::Guest& guest = player.guest;
            if (now < player.silentUntil)
                continue;
            if (!table->has(guest))
                sit(player);
            guest.chips = std::max(guest.chips, 10 * table->rules.maxBet);
            table->visit(guest, now);
            const Value before = table->record(guest, player.seen.revision, 0);
            std::string_view choice;
            for (const Value& seat : before["seats"].items()) {
                for (const Value& hand : seat["hands"].items()) {
                    const Value& enabled = hand["enabledButtons"];
                    EXPECT_TRUE(!enabled.size() || seat["player"]["userId"].text() == guest.id) << "another one's buttons";
                    if (enabled.size())
                        choice = enabled[size_t(dice.whole(0, int64_t(enabled.size()) - 1))].text();
                }
            }
            if (table->isBetween())
                table->ready(guest);
            else if (dice.uniform() < 0.02)
                table->changeSeat(guest, int(dice.whole(0, 7)));
            else if (dice.uniform() < 0.02)
                table->tip(guest);
            else if (dice.uniform() < 0.01)
                table->sendHome(guest);
            else if (choice == "BET")
                table->bet(guest, table->rules.minBet + double(dice.whole(0, 3)) * 25);
            else if (choice == "INSURE")
                table->insure(guest, dice.uniform() < 0.5);
            for (const Button& button : buttons) {
                if (choice == button.name)
                    table->play(guest, button.play, before["activeHandNumber"].toInt32());
            }
            const Value game = table->record(guest, player.seen.revision, 0);
            most = std::max(most, player.silentUntil ? 0 : int(game["actions"].size()));
            player.seen.play(game);
            expectSame(player.seen, game);
            player.silentUntil = 0;
            if (each.players > 1 && dice.uniform() < 0.005)
                table->leave(guest);
            else if (each.players > 1 && dice.uniform() < 0.005)
                player.silentUntil = now + dice.uniform() * 200'000;
        }
        EXPECT_GT(table->round(), each.rounds);
        EXPECT_EQ(first.guest.chips, std::floor(first.guest.chips));
    }
    EXPECT_LT(most, 90);
}

namespace {

class Room : public testing::Test {
protected:
    Room() { game.ask("user/login", {{"kesId", "1001"}}); }

    Value ask(const std::string& path, net::Form form = {}, bool isAgain = false)
    {
        _request += !isAgain;
        form.push_back({"rrid", std::to_string(_request)});
        if (!table.isNone()) {
            form.push_back({"rev", table["revision"].toText()});
            form.push_back({"tableId", table["id"].toText()});
        }
        Value answer = game.ask(path, std::move(form));
        if (answer["game"].truth() || answer["game"].size())
            table = answer["game"];
        return answer;
    }
    const Value& own() const
    {
        for (const Value& seat : table["seats"].items()) {
            if (seat["player"]["userId"].text() == "1001")
                return seat;
        }
        static const Value none;
        return none;
    }
    bool wasTold(std::string_view type) const
    {
        return std::ranges::any_of(table["actions"].items(), [&](const Value& action) { return action["type"].text() == type; });
    }
    // Neighbours act when the client asks, once a second.
    bool waitFor(const std::function<bool()>& isThere, int seconds = 60)
    {
        for (; seconds && !isThere(); --seconds) {
            game.frames(60);
            ask("table/get");
        }
        return isThere();
    }
    bool isTurn() const { return table["state"] == "PLAY" && table["activeSeatNumber"] == own()["seatNumber"]; }
    double chips() { return game.ask("common/playerData")["player"]["chips"].toNumber(); }

    TestGame game;
    Value table;

private:
    int _request = 0;
};

}

TEST_F(Room, TeachesTheGameInFiveRounds)
{
    EXPECT_EQ(game.ask("common/playerData")["player"]["playedTutorials"].size(), 0u);
    ask("bj/sit");
    EXPECT_EQ(table["specId"], 9999);
    EXPECT_EQ(table["state"], "BET");
    EXPECT_EQ(own()["hands"][0]["enabledButtons"].size(), 0u) << "the call for bets comes with the first round";
    double before = chips();
    Value answer;
    for (int round = 1; round <= 5; ++round) {
        SCOPED_TRACE(round);
        answer = ask("bj/readyForNextRound");
        EXPECT_EQ(table["round"], round);
        EXPECT_TRUE(wasTold("WaitingForBets"));
        answer = ask("bj/bet", {{"amount", "50"}});
        if (table["state"] == "INSURANCE")
            answer = ask("bj/insurance", {{"accept", "false"}});
        for (int plays = 0; table["state"] == "PLAY" && plays < 10; ++plays) {
            const Value& last = table["actions"][table["actions"].size() - 1];
            const std::string_view advice = last["strategyRecommends"].text();
            const char* path = advice == "HIT" ? "bj/hit"
                : advice == "SPLIT"            ? "bj/split"
                : advice == "DOUBLE_DOWN"      ? "bj/doubledown"
                                               : "bj/stand";
            answer = ask(path, {{"hand", table["activeHandNumber"].toText()}});
        }
        EXPECT_TRUE(wasTold("EndOfRoundAction"));
        const double after = chips();
        EXPECT_GT(after, before);
        before = after;
    }
    EXPECT_EQ(answer["playerEvents"][0]["id"], "5201") << "the way to the Lamp Room, when the last round is over";
    ask("bj/readyForNextRound");
    const Value player = game.ask("common/playerData")["player"];
    EXPECT_EQ(player["playedTutorials"][0], 9999);
    EXPECT_EQ(player["counters"]["Blackjack.bet"], 5);
    EXPECT_EQ(player["quests"]["5201"]["state"], "UNLOCKED");

    const Value lesson = table;
    ask("bj/sit", {{"theme", "lamproom"}});
    EXPECT_EQ(table["specId"], 5101);
    EXPECT_NE(table["id"], lesson["id"]);
    EXPECT_EQ(table["seats"].size(), 3u);
    game.casino().plan().wish("cards", Value::map({{"guest", "Ts Th"}, {"dealer", "7c Td"}}));
    ask("bj/readyForNextRound");
    before = chips();
    ask("bj/bet", {{"amount", "100"}});
    ASSERT_TRUE(waitFor([&] { return isTurn(); }));
    answer = ask("bj/stand", {{"hand", "0"}});
    while (!wasTold("EndOfRoundAction")) {
        game.frames(60);
        answer = ask("table/get");
    }
    EXPECT_EQ(chips(), before + 100 + 500) << "the first round there is worth something";
    EXPECT_EQ(answer["playerEvents"][0]["type"], "ACHIEVED") << "told before the next round, which has no time for it";
    EXPECT_TRUE(wasTold("ChipsAddedAction"));
}

TEST_F(Room, OffersOnlyRoomsThatAreOpen)
{
    house::Guest& guest = *game.casino().guest("1001");
    const int needed = game.casino().shelf().spec("TableSpec", 5102)["minLevel"].toInt32();
    guest.xp = 0;
    ask("bj/sit", {{"specId", "5101"}});
    for (const auto& [isOpen, chips] : {std::pair(false, 1000), {true, 140}, {true, 1000}}) {
        while (guest.level() < (isOpen ? needed : needed - 1))
            guest.xp += 50;
        guest.chips = chips;
        game.casino().plan().wish("cards", Value::map({{"guest", "Ts 8h"}, {"dealer", "9c Td"}}));
        ask("bj/readyForNextRound");
        ask("bj/bet", {{"amount", "50"}});
        ASSERT_TRUE(waitFor([&] { return isTurn(); }));
        ask("bj/stand", {{"hand", "0"}});
        ASSERT_TRUE(wasTold("EndOfRoundAction") || waitFor([&] { return wasTold("EndOfRoundAction"); }));
        ask("table/get");
        EXPECT_EQ(guest.cards.trips.contains(5202), isOpen && guest.chips >= 100) << "the least bet there is 100";
    }
    ask("bj/sit", {{"specId", "5102"}});
    EXPECT_EQ(table["specId"], 5102);
}

TEST_F(Room, PaysEvenMoneyToWhoHasBetEverything)
{
    house::Guest& guest = *game.casino().guest("1001");
    ask("bj/sit", {{"specId", "5101"}});
    guest.chips = 100;
    game.casino().plan().wish("cards", Value::map({{"guest", "As Kh"}, {"dealer", "Tc Ad"}}));
    ask("bj/readyForNextRound");
    ask("bj/bet", {{"amount", "100"}});
    EXPECT_EQ(own()["hands"][0]["enabledButtons"], Value::list({"INSURE"}));
    ask("bj/insurance", {{"accept", "true"}});
    EXPECT_EQ(guest.chips, 200) << "although the dealer has a blackjack, too";
    const Value stats = game.ask("common/playerProfile", {{"playerId", "1001"}})["stats"]["gameStats"][0]["stats"];
    for (const char* count : {"HANDS_DEALT", "TOTAL_WINS", "TOTAL_BLACKJACKS"})
        EXPECT_EQ(stats[count], 1) << count;
    EXPECT_EQ(stats["WINNINGS"], 100);
    EXPECT_EQ(stats["BJ_LARGEST_PAYOUT"], 100);
    EXPECT_EQ(game.ask("bj/movers")["myChipGain"], 100) << "in this hour";
    EXPECT_EQ(game.ask("slots/movers")["myChipGain"], 0) << "the machines have a leaderboard of their own";
}

// Whoever leaves while another guest still thinks loses nothing by it.
TEST_F(Room, SettlesAtOnceWithWhoLeaves)
{
    house::Guest &guest = *game.casino().guest("1001"), &other = game.casino().open("1002");
    for (const bool hasCards : {false, true}) {
        ask("bj/sit", {{"specId", "5101"}});
        const std::shared_ptr<Table> place = guest.cards.table;
        ASSERT_TRUE(place->sit(other));
        game.casino().plan().wish("cards", Value::map({{"guest", "Ts Th"}, {"dealer", "Tc Ad"}}));
        const double before = guest.chips;
        ask("bj/readyForNextRound");
        place->ready(other);
        ask("bj/bet", {{"amount", "100"}});
        EXPECT_EQ(guest.chips, before - 100);
        if (hasCards) {
            place->bet(other, 100);
            ASSERT_TRUE(waitFor([&] { return own()["hands"][0]["enabledButtons"] == Value::list({"INSURE"}); }));
            ask("bj/insurance", {{"accept", "true"}});
        }
        ask("bj/leave");
        EXPECT_EQ(guest.chips, before) << (hasCards ? "the insurance pays for the bet" : "no card was dealt");
        place->leave(other);
        table = {};
    }
}

// The invitation promises chips for the first round in a room.
TEST_F(Room, InvitesNobodyToWhereTheyHavePlayed)
{
    house::Guest& guest = *game.casino().guest("1001");
    guest.xp = 100'000;
    for (const char* room : {"5102", "5101", "5101"}) {
        ask("bj/sit", {{"specId", room}});
        game.casino().plan().wish("cards", Value::map({{"guest", "Ts Th"}, {"dealer", "9c Td"}}));
        ask("bj/readyForNextRound");
        ask("bj/bet", {{"amount", "100"}});
        ASSERT_TRUE(waitFor([&] { return isTurn(); }));
        ask("bj/stand", {{"hand", "0"}});
        ASSERT_TRUE(wasTold("EndOfRoundAction") || waitFor([&] { return wasTold("EndOfRoundAction"); }));
    }
    EXPECT_FALSE(guest.cards.trips.contains(5202));
    EXPECT_TRUE(guest.cards.trips.contains(5203)) << "but to the Glass Pier";
}

TEST_F(Room, LosesNoPressAndPlaysNoneTwice)
{
    ask("bj/sit", {{"specId", "5101"}});
    game.casino().plan().wish("cards", Value::map({{"guest", "2s 3h"}, {"dealer", "7c Td"}, {"next", "2d 2c 2h"}}));
    ask("bj/readyForNextRound");
    const double before = chips();
    EXPECT_EQ(ask("bj/bet", {{"amount", "75.5"}})["status"], "FAIL");
    EXPECT_EQ(ask("bj/bet", {{"amount", "5000"}})["status"], "FAIL");
    EXPECT_EQ(ask("bj/bet", {{"amount", "100"}})["status"], "OK");
    EXPECT_EQ(ask("bj/bet", {{"amount", "100"}})["status"], "OK") << "too late, and no second bet";
    ASSERT_TRUE(waitFor([&] { return isTurn(); }));
    EXPECT_EQ(chips(), before - 100);
    EXPECT_EQ(game.casino().atStake(*game.casino().guest("1001"))["CHIPS"], 100);

    game.casino().plan().mishap({.path = "bj/hit", .kind = house::Mishap::Silence});
    const Value known = table;
    ask("bj/hit", {{"hand", "0"}}); // gets no answer
    table = known;
    ask("bj/hit", {{"hand", "0"}}, true);
    EXPECT_EQ(own()["hands"][0]["cards"].size(), 3u) << "one card, not two";
    ask("bj/split", {{"hand", "0"}});
    EXPECT_EQ(own()["hands"][0]["cards"].size(), 3u);
    EXPECT_TRUE(wasTold("ItsYourTurnAction")) << "the client has hidden its buttons";

    // The guest leaves during a hand, which then stands.
    const Value seat = table;
    const Value left = ask("bj/leave");
    EXPECT_EQ(left["game"]["id"], seat["id"]);
    EXPECT_EQ(left["currencies"]["CHIPS"], before - 100) << "7 against 17";
    const Value gone = ask("table/get");
    EXPECT_EQ(gone["game"]["id"], seat["id"]);
    EXPECT_EQ(gone["game"]["seats"].size(), 0u);
}

TEST_F(Room, FinishesTheHandsOfThoseWhoComeBack)
{
    ask("bj/sit", {{"specId", "5101"}});
    EXPECT_EQ(ask("bj/sit", {{"specId", "5103"}})["status"], "FAIL") << "level 8";
    EXPECT_EQ(ask("bj/sit", {{"seatNumber", "2"}, {"specId", "5101"}})["status"], "FAIL") << "somebody sits there";
    EXPECT_EQ(ask("bj/sit", {{"seatNumber", "5"}, {"specId", "5101"}})["status"], "OK");
    EXPECT_EQ(own()["seatNumber"], 5);
    game.casino().plan().wish("cards", Value::map({{"guest", "Ts Th"}, {"dealer", "7c Td"}}));
    ask("bj/readyForNextRound");
    const double before = chips();
    ask("bj/bet", {{"amount", "100"}});
    game.ask("user/login", {{"kesId", "1001"}});
    EXPECT_EQ(chips(), before + 100);
    ask("bj/readyForNextRound");
    EXPECT_EQ(table["round"], 2);
    // Chips from elsewhere are announced at the table.
    game.casino().guest("1001")->chips += 1000;
    ask("table/get");
    EXPECT_EQ(own()["chips"], before + 1100);
    EXPECT_TRUE(wasTold("ChipsAddedAction"));
}

TEST_F(Room, PlaysATournamentToItsEnd)
{
    const Value theme = ask("bj/getTournamentTheme");
    EXPECT_EQ(theme["specId"], 5109);
    EXPECT_EQ(ask("bj/sitAtTournament", {{"resit", "true"}})["status"], "FAIL");
    const double before = chips();
    ask("bj/sitAtTournament", {{"resit", "false"}});
    EXPECT_EQ(chips(), before - 1000);
    EXPECT_EQ(table["state"], "WAIT_TOURNAMENT_START");
    EXPECT_TRUE(wasTold("TournamentSoonAction"));
    EXPECT_EQ(table["seats"].size(), 5u);
    std::set<std::string> faces;
    for (const Value& seat : table["seats"].items())
        faces.insert(seat["player"]["imageUrl"].toText());
    EXPECT_EQ(faces.size(), 5u) << "no two players look the same";
    EXPECT_EQ(own()["chips"], 2000);
    ASSERT_TRUE(waitFor([&] { return table["state"] == "BET"; }, 30));
    EXPECT_TRUE(wasTold("TournamentStartedAction"));
    house::Guest& guest = *game.casino().guest("1001");
    guest.settings.set("rg", Value::map({{"sessionTimeLimit", 15}})); // is reached soon, but this tournament is paid for
    guest.playTime.session = 15 * 60'000.;
    guest.gifts.offers[1] = Value::map(); // a friend asks for something: here a tap on the star pays the lowest bet
    game.ask("common/claimTournamentBounty", {{"begObject", "1"}});
    for (int round = 1; round <= 10; ++round) {
        SCOPED_TRACE(round);
        ASSERT_EQ(table["tournamentRoundsRemaining"], 11 - round);
        game.casino().plan().wish("cards", Value::map({{"guest", "Ts Th"}, {"dealer", "7c Td"}}));
        ask("bj/bet", {{"amount", "500"}});
        ASSERT_TRUE(waitFor([&] { return isTurn(); }));
        ask("bj/stand", {{"hand", "0"}});
        ASSERT_TRUE(wasTold("EndOfRoundAction") || waitFor([&] { return wasTold("EndOfRoundAction"); }));
        if (round < 10)
            ask("bj/readyForNextRound");
    }
    ASSERT_TRUE(wasTold("TournamentEndedAction"));
    const Value results = table["actions"][table["actions"].size() - 1]["results"];
    EXPECT_EQ(guest.counters.of("handsWon"), 10);
    EXPECT_EQ(guest.counters.of("handsGain"), 0) << "these chips are only worth something here";
    ASSERT_EQ(results.size(), 5u);
    for (const Value& result : results.items()) {
        if (result["userId"].text() == "1001") {
            EXPECT_EQ(result["balance"], 7050);
            EXPECT_EQ(chips(), before - 1000 + result["chipsWon"].toNumber());
        }
    }
    ask("table/get");
    EXPECT_TRUE(wasTold("TournamentSoonAction")) << "the next one";
    EXPECT_TRUE(guest.record()["inGame"].isNone()) << "whoever starts the game anew now may not want it";
    EXPECT_EQ(ask("bj/sitAtTournament", {{"resit", "true"}})["status"], "FAIL");
    const double after = chips();
    game.step(60);
    ask("table/get");
    EXPECT_EQ(chips(), after) << "the guest's time limit forbids the next one";
}

TEST_F(Room, TakesNoPriceFromOneWhoLeavesBeforeTheFirstBet)
{
    const double before = chips();
    ask("bj/sitAtTournament", {{"resit", "false"}});
    EXPECT_EQ(chips(), before - 1000);
    EXPECT_EQ(game.casino().atStake(*game.casino().guest("1001"))["CHIPS"], 1000) << "should the house close now";
    EXPECT_EQ(ask("bj/leave")["currencies"]["CHIPS"], before) << "it hasn't begun";

    table = {};
    ask("bj/sitAtTournament", {{"resit", "false"}});
    ASSERT_TRUE(waitFor([&] { return table["state"] == "BET"; }, 30));
    game.casino().plan().wish("lastRound", true);
    game.casino().plan().wish("cards", Value::map({{"guest", "As Th"}, {"dealer", "7c Ad"}}));
    ask("bj/bet", {{"amount", "1000"}});
    ASSERT_EQ(table["state"], "INSURANCE");
    ask("bj/insurance", {{"accept", "true"}});
    EXPECT_EQ(own()["chips"], 3000) << "even money is paid in the chips that are played for";
    EXPECT_EQ(chips(), before - 1000);
    ASSERT_TRUE(wasTold("TournamentEndedAction") || waitFor([&] { return wasTold("TournamentEndedAction"); }));
    const double after = chips();
    game.frames(60 * 60); // the results are shown until the next tournament begins
    EXPECT_EQ(ask("bj/leave")["currencies"]["CHIPS"], after);
}

TEST_F(Room, SendsThePrizeAfterWhoHasGone)
{
    house::Guest& guest = *game.casino().guest("1001");
    for (const char* way : {"bj/leave", "user/login"}) {
        table = {};
        ask("bj/sitAtTournament", {{"resit", "false"}});
        ASSERT_TRUE(waitFor([&] { return table["state"] == "BET"; }, 30));
        game.casino().plan().wish("lastRound", true);
        game.casino().plan().wish("cards", Value::map({{"guest", "Ts Th"}, {"dealer", "7c Td"}}));
        ask("bj/bet", {{"amount", "1000"}});
        ASSERT_TRUE(waitFor([&] { return isTurn(); }));
        const double before = guest.chips;
        game.ask(way, {{"kesId", "1001"}});
        EXPECT_EQ(guest.chips, before);
        const Value prize = guest.inbox.rewards.back();
        EXPECT_EQ(prize["gameType"], "BLACKJACK") << way;
        EXPECT_GT(prize["chips"].numberOr(0), 0);
        guest.inbox.rewards.clear();
    }
}

// The last chips are lost, while the neighbours still play.
TEST_F(Room, ComfortsNobodyDuringARound)
{
    house::Guest& guest = *game.casino().guest("1001");
    for (const bool isBust : {true, false}) {
        ask("bj/sit", {{"specId", "5101"}});
        guest.chips = 50;
        guest.help.hasChips = false;
        game.casino().plan().wish("cards", Value::map({{"guest", "Ts 6h"}, {"dealer", "9c Td"}, {"next", "Ks"}}));
        ask("bj/readyForNextRound");
        ask("bj/bet", {{"amount", "50"}});
        ASSERT_TRUE(waitFor([&] { return isTurn(); }));
        if (isBust)
            ask("bj/hit", {{"hand", "0"}});
        EXPECT_EQ(table["state"], "PLAY");
        EXPECT_FALSE(guest.help.hasChips);
        ask("bj/leave");
        EXPECT_EQ(guest.chips, 0);
        EXPECT_TRUE(guest.help.hasChips) << isBust;
    }
}

TEST_F(Room, ServesDrinksAndComfortsWhoHasNothingLeft)
{
    ask("bj/sit", {{"specId", "5101"}});
    EXPECT_EQ(ask("bj/buyDrink", {{"drinkId", "507"}, {"currencyType", "CHIPS"}})["status"], "OK");
    house::Guest& guest = *game.casino().guest("1001");
    ASSERT_EQ(guest.drinks.glasses.size(), 1u);
    double won = 0;
    int wins = 0;
    for (int round = 1; round <= 11; ++round) {
        SCOPED_TRACE(round);
        EXPECT_EQ(guest.drinks.glasses.size(), round <= 10);
        if (round == 11)
            guest.chips = 60;
        game.casino().plan().wish("cards", Value::map({{"guest", "Ts 8h"}, {"dealer", "9c Td"}}));
        ask("bj/readyForNextRound");
        const double before = chips();
        ask("bj/bet", {{"amount", "50"}});
        ASSERT_TRUE(waitFor([&] { return isTurn(); }));
        ask("bj/stand", {{"hand", "0"}});
        ASSERT_TRUE(wasTold("EndOfRoundAction") || waitFor([&] { return wasTold("EndOfRoundAction"); }));
        won += chips() - before + 50;
        wins += wasTold("TriggerDrinkAction");
        EXPECT_EQ(own()["chips"], chips());
    }
    EXPECT_GT(wins, 0);
    EXPECT_GE(won, 50 * wins);
    EXPECT_EQ(guest.chips, 10);
    EXPECT_FALSE(guest.help.hasChips) << "the guest still looks at the cards";
    ask("bj/readyForNextRound");
    EXPECT_TRUE(guest.help.hasChips);

    const auto giveBack = [&](double chips) {
        guest.help.hasChips = false;
        guest.chips = chips;
        ask("table/get");
    };
    giveBack(410);
    ask("bj/buyDrink", {{"drinkId", "507"}, {"currencyType", "CHIPS"}});
    EXPECT_TRUE(guest.help.hasChips) << "the last chips have gone for a drink";

    giveBack(55);
    ask("bj/tipDealer");
    EXPECT_TRUE(guest.help.hasChips) << "or for the dealer";

    guest.help.hasChips = false;
    ask("bj/sit", {{"specId", "5101"}});
    EXPECT_FALSE(guest.help.hasChips) << "the guest doesn't see the table yet";
    ask("bj/readyForNextRound");
    EXPECT_TRUE(guest.help.hasChips) << "the guest has come without chips";
}

TEST_F(Room, SendsHomeWhoIsOutOfATournament)
{
    game.casino().guest("1001")->entryTokens = 1;
    ask("bj/sitAtTournament", {{"tournamentClass", "TOKEN"}});
    EXPECT_EQ(game.casino().guest("1001")->entryTokens, 0);
    EXPECT_EQ(own()["player"]["tournamentClass"], "TOKEN") << "the client shows the prizes of this entry";
    const double before = chips();
    ASSERT_TRUE(waitFor([&] { return table["state"] == "BET"; }, 30));
    for (int round = 1; round <= 2; ++round) {
        game.casino().plan().wish("cards", Value::map({{"guest", "Ts 8h"}, {"dealer", "9c Td"}}));
        ask("bj/bet", {{"amount", "1000"}});
        ASSERT_TRUE(waitFor([&] { return isTurn(); }));
        ask("bj/stand", {{"hand", "0"}});
        ASSERT_TRUE(wasTold("EndOfRoundAction") || waitFor([&] { return wasTold("EndOfRoundAction"); }));
        if (round < 2)
            ask("bj/readyForNextRound");
    }
    ASSERT_TRUE(wasTold("TournamentBustOutAction"));
    for (const Value& action : table["actions"].items()) {
        if (action["type"].text() == "TournamentBustOutAction") {
            EXPECT_EQ(action["results"].size(), 5u) << "the others have finished unseen";
        }
    }
    EXPECT_EQ(chips(), before) << "the last gets none";
}
