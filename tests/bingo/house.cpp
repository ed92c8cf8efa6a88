#include "Guest.h"
#include "bingo/Room.h"
#include "data/Json.h"
#include "support/game/TestGame.h"

namespace {

using namespace house::bingo;

// A hall with one guest, with a clock stepped by the test.
struct Visit {
    explicit Visit(int spec = 2201)
        : room(packedShelf().spec("BingoLocationSpec", spec), packedShelf(), "en", 0, 5)
    {
        room.nextBalls = [this](const house::Guest*) { return std::exchange(wish, Value()); };
        room.enter(guest, ++visit, 0);
    }
    Player& player() { return *room.find(visit); }
    void pass(double seconds) // requests news in short intervals
    {
        for (const double end = now + seconds * 1000; now < end;) {
            now = std::min(end, now + 500);
            room.playOn(now);
            if (Player* there = room.find(visit))
                room.see(*there, now);
        }
    }
    std::string state() { return room.picture(now)["state"].toText(); }
    size_t numBalls() { return room.picture(now)["ballsCalled"].size(); }
    void passUntil(size_t balls)
    {
        while (numBalls() < balls)
            pass(0.5);
    }
    house::Guest guest{packedShelf(), "1001", "KESTRIMO_GAMES", 0};
    Room room;
    Value wish;
    double now = 0;
    int visit = 0;
};

}

// Payout in percent of the beans paid.
TEST(BingoRules, PayBackWhatTheHousePromises)
{
    const struct {
        int hall, cards;
        double ordinary, good;
    } promises[] = {{2201, 1, 98, 102}, {2201, 2, 100, 103}, {2201, 4, 98, 100}, {2201, 6, 94, 95}, {2202, 1, 97, 104},
        {2202, 2, 99, 106}, {2202, 4, 95, 100}, {2202, 6, 91, 95}};
    constexpr double ordinaryReaction = 3, goodReaction = 1.5, tolerance = 3.5;
    constexpr int cardsPlayed = 30000;
    Random dice(11);
    for (const auto& promise : promises) {
        EXPECT_NEAR(100 * returnOf(hallOf(promise.hall), promise.cards, ordinaryReaction, cardsPlayed / promise.cards, dice),
            promise.ordinary, tolerance)
            << promise.hall << " with " << promise.cards;
        EXPECT_NEAR(100 * returnOf(hallOf(promise.hall), promise.cards, goodReaction, cardsPlayed / promise.cards, dice),
            promise.good, tolerance)
            << promise.hall << " with " << promise.cards;
    }
}

TEST(BingoHouse, JudgesByTheCalledNumbers)
{
    Visit hall;
    hall.wish = Value::map({{"line", 4}});
    ASSERT_EQ(hall.room.buy(hall.player(), 3), nullptr);
    EXPECT_EQ(hall.guest.bingo.beans, 60 - 6);
    ASSERT_EQ(hall.player().cards.size(), 4u) << "one is on offer";
    EXPECT_EQ(hall.room.buy(hall.player(), 6), nullptr);
    EXPECT_EQ(hall.guest.bingo.beans, 60 - 6) << "the question has come twice";

    // The first wrong claim is forgiven, and the server claims for this card later. A second one disqualifies the card.
    hall.passUntil(1);
    EXPECT_TRUE(hall.room.claim(hall.player(), 1));
    EXPECT_TRUE(hall.player().cards[1].isLive());
    EXPECT_TRUE(hall.room.claim(hall.player(), 2));
    EXPECT_TRUE(hall.player().cards[2].isOut);

    // A line counts even if the last mark hasn't arrived yet.
    hall.passUntil(4);
    EXPECT_TRUE(hall.player().cards[0].marks.none());
    EXPECT_TRUE(hall.room.claim(hall.player(), 0));
    EXPECT_TRUE(hall.player().cards[0].hasBingo);
    EXPECT_EQ(hall.guest.bingo.beans, 60 - 6 + 12);
    EXPECT_TRUE(hall.room.claim(hall.player(), 0));
    EXPECT_EQ(hall.guest.bingo.beans, 60 - 6 + 12);
    EXPECT_GT(hall.room.tap(hall.player(), 0, hall.player().cards[0].numbers[2]), 0) << "it was marked before the claim";
    const Value state = hall.room.stateOf(hall.player());
    EXPECT_EQ(state["roundResults"]["BINGO_BEANS"], Value(12));
    EXPECT_EQ(std::string_view(state["roundResults"].entries()[0].key), "BINGO_BEANS");

    // When the button was pressed, no number was called yet: all are left for the player to mark.
    EXPECT_EQ(hall.room.buyOffered(hall.player(), 3, {}), nullptr);
    EXPECT_TRUE(hall.player().cards[3].marks.none());

    // The client shows the cards for a moment longer than the round lasts.
    Visit slow;
    slow.wish = Value::map({{"line", 5}});
    slow.room.buy(slow.player(), 1);
    while (slow.state() != "END_OF_ROUND")
        slow.pass(0.5);
    slow.pass(2.5);
    const int revision = slow.room.revision();
    EXPECT_TRUE(slow.room.claim(slow.player(), 0));
    EXPECT_TRUE(slow.player().cards[0].hasBingo);
    EXPECT_EQ(slow.room.revision(), revision) << "it would stand on the board of the next round";

    // Numbers that were called before the purchase are marked already. No powerup is wasted on them, on called ones that aren't
    // marked yet, or on squares with a prize.
    Visit late;
    late.passUntil(4);
    late.room.buy(late.player(), 6);
    EXPECT_EQ(late.room.catchUp(late.player()), -1);
    late.passUntil(20);
    const auto numToMark = [&] {
        std::vector<int> balls;
        const Value picture = late.room.picture(late.now);
        for (const Value& ball : picture["ballsCalled"].items())
            balls.push_back(ball.toInt32());
        size_t count = 0;
        for (const Card& card : late.player().cards)
            count += (card.called(balls) & ~card.marks).count() + card.specials.size();
        return count;
    };
    const size_t before = numToMark();
    bool hasLine = false;
    for (int i = 0; i < 30; ++i) {
        late.room.giveLater(late.player(), 9002);
        late.room.usePowerup(late.player(), hasLine);
    }
    EXPECT_EQ(numToMark(), before);

    // Dynamite leaves the prizes around it.
    Visit lucky;
    lucky.room.buy(lucky.player(), 1);
    lucky.passUntil(1);
    const auto use = [&](int powerup) {
        lucky.room.giveLater(lucky.player(), powerup);
        lucky.room.usePowerup(lucky.player(), hasLine);
        return lucky.player().cards[0].specials.size();
    };
    for (int i = 0; i < 15; ++i)
        use(9004);
    const size_t prizes = use(9004);
    EXPECT_EQ(use(9003), prizes);
}

TEST(BingoHouse, CountsEachStarOnce)
{
    Visit hall;
    hall.room.buy(hall.player(), 6);
    hall.passUntil(20);
    double stars = 0;
    for (size_t index = 0; index < 6; ++index) {
        Card& card = hall.player().cards[index];
        for (size_t square = 0; square < squares; ++square) {
            card.specials[square] = square % 2 ? "XP" : "HONEYPOT";
            stars += std::max(0., hall.room.tap(hall.player(), index, card.numbers[square]));
        }
    }
    auto& results = hall.player().results;
    EXPECT_GT(results["HONEYPOT_XP"], 0);
    EXPECT_EQ(results["XP"] + results["HONEYPOT_XP"], stars);
}

TEST(BingoHouse, PlaysOnForThoseWhoLeave)
{
    Visit hall;
    hall.wish = Value::map({{"line", 5}});
    hall.room.buy(hall.player(), 1);
    hall.passUntil(2);
    hall.room.leave(hall.guest); // without other guests the round is played to its end at once
    EXPECT_GE(hall.guest.bingo.beans, 60 - 2 + 3);
    const double beans = hall.guest.bingo.beans;
    hall.room.enter(hall.guest, ++hall.visit, hall.now);
    EXPECT_EQ(hall.state(), "WAITING_FOR_PLAYERS") << "nobody waits for the end of a round they don't play";
    EXPECT_TRUE(hall.player().cards.empty());
    EXPECT_EQ(hall.guest.bingo.beans, beans);

    // With company it goes on. A client claims the bingos that are called for its player, but not for cards left behind.
    house::Guest other{packedShelf(), "1002", "KESTRIMO_GAMES", 0};
    hall.room.enter(other, 100, hall.now);
    hall.room.buy(hall.player(), 2);
    Value balls = Value::list();
    for (const Card& card : hall.player().cards) {
        for (const size_t square : {2, 7, 17, 22})
            balls.add(card.numbers[square]);
    }
    hall.wish = Value::map({{"balls", balls}});
    hall.room.leave(hall.guest);
    hall.room.enter(hall.guest, ++hall.visit, hall.now);
    hall.room.buy(hall.player(), 2);
    const int revision = hall.room.revision();
    hall.passUntil(11);
    int numCalled = 0;
    const Value news = hall.room.news(revision, INFINITY, hall.now);
    for (const Value& action : news["actions"].items()) {
        const bool isOwn = action["type"] == Value("BingoCall") && action["playerId"] == Value(hall.guest.id);
        numCalled += isOwn;
        if (const int card = action["cardNumber"].toInt32(); isOwn && card > 0)
            hall.room.claim(hall.player(), size_t(card - 1));
    }
    EXPECT_EQ(numCalled, 2);
    EXPECT_EQ(hall.guest.counters["roundsWon"], 2) << "the second one with two cards";
    EXPECT_FALSE(hall.player().cards[0].isWatched || hall.player().cards[1].isOut);
}

TEST(BingoHouse, TellsItsNewsInPieces)
{
    Visit hall;
    hall.room.buy(hall.player(), 2);
    int revision = hall.room.revision();
    std::vector<std::string> states;
    bool isEndAlone = true;
    for (int i = 0; i < 4000 && std::ranges::count(states, "WAITING_FOR_PLAYERS") < 1; ++i) {
        hall.pass(i % 100 ? 0.5 : 10); // sometimes the client asks late
        const Value news = hall.room.news(revision, INFINITY, hall.now);
        if (news.isNone())
            continue;
        for (const Value& action : news["actions"].items()) {
            EXPECT_GT(action["revision"].toInt32(), revision);
            revision = action["revision"].toInt32();
            if (action["type"] == Value("BingoStateChange"))
                states.push_back(action["to"].toText());
            isEndAlone = isEndAlone && (action["to"] != Value("END_OF_ROUND") || news["actions"].size() == 1);
        }
        EXPECT_EQ(news["revision"].toInt32(), revision);
    }
    EXPECT_TRUE(isEndAlone);
    EXPECT_EQ(states,
        (std::vector<std::string>{"ROUND_STARTS", "BALL_CALLING", "END_OF_CALLS", "END_OF_ROUND", "WAITING_FOR_PLAYERS"}));
}

TEST(BingoHouse, LeadsTheFirstStepsOfANewGuest)
{
    TestKernel kernel;
    house::Casino casino(packedShelf(), kernel.time, {.hasTour = true});
    house::Guest& guest = casino.open();
    const std::string session = casino.admit(guest);
    const auto ask = [&](const std::string& target, const std::string& form) {
        const house::Headers headers
            = {{"Cookie", "JSESSIONID=" + session}, {"Content-Type", "application/x-www-form-urlencoded"}};
        return json::read(casino.answer(house::Request::read("POST", "/vsr/bingo/" + target, headers, Bytes(form))).body.text());
    };
    const std::string hall = "gameId=" + ask("match", "specId=2201")["game"]["id"].toText();
    const Value state = ask("buycards", hall + "&count=1")["playerState"];
    EXPECT_EQ(state["currentPowerup"]["specClass"], Value("DaubDynamite"));
    EXPECT_EQ(ask("minigame", hall + "&specId=2201")["reward"], Value(300));

    casino.plan().read(json::read(R"({"start": true, "reels": 1})"));
    kernel.seconds(2);
    EXPECT_EQ(ask("minigame", hall + "&specId=2201")["reward"], Value(100));
    size_t balls = 0;
    for (int i = 0; i < 200 && balls < 18; ++i) {
        kernel.seconds(0.5);
        balls = ask("get", hall + "&rev=0")["game"]["ballsCalled"].size();
    }
    EXPECT_EQ(balls, 18u);
    const Value judged = ask("bingo", hall + "&cardNumber=1")["playerState"];
    EXPECT_TRUE(judged["cards"][0]["bingoed"].truth()) << "there is a line by the 18th ball";
}
