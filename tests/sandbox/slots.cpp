#include "data/Amf.h"
#include "data/Json.h"
#include "guest/Collections.h"
#include "slots/Returns.h"
#include "slots/Wish.h"
#include "support/game/TestGame.h"

using house::SlotBook;
using house::SpinKind;
using house::Stake;

namespace {

const SlotBook& bookOf(int machine)
{
    static std::map<int, SlotBook> books;
    return books.try_emplace(machine, packedShelf().spec("SlotMachineSpec", machine)).first->second;
}

// Reads a window like "Rope Rope Whale/...". Wins are written as "Rope 3 on 1: 50".
house::Window windowOf(const SlotBook& book, std::string_view rows)
{
    house::Window window;
    size_t cell = 0;
    for (size_t at = 0; at < rows.size(); ++cell) {
        const size_t end = std::min(rows.find_first_of(" /", at), rows.size());
        const int symbol = book.symbol(rows.substr(at, end - at));
        EXPECT_GE(symbol, 0) << rows.substr(at, end - at);
        window.cells[cell] = uint8_t(symbol);
        at = end + 1;
    }
    EXPECT_EQ(cell, size_t(book.rows * book.reels));
    return window;
}

std::string told(const SlotBook& book, const std::vector<house::Win>& wins)
{
    std::string all;
    for (const house::Win& win : wins)
        all += (all.empty() ? "" : ", ") + book.entries[size_t(win.entry)].name.toText() + " " + std::to_string(win.count)
            + (win.line < 0 ? "" : " on " + std::to_string(win.line)) + ": " + Value(win.payout).toText();
    return all;
}

}

TEST(Judge, KnowsWhatEachWindowBrings)
{
    struct Case {
        int machine;
        const char *window, *wins;
        size_t lines = 20;
    };
    // With a line bet of 10.
    const Case cases[] = {
        {4101, "Rope Crab Rope Crab Rope/Whale Whale Whale Whale Whale/Anchor Ship Anchor Ship Anchor", "Whale 5 on 0: 5000"},
        {4101, "Rope Crab Rope Crab Rope/Whale Lantern Whale Ship Whale/Anchor Ship Anchor Ship Anchor", "Whale 3 on 0: 300", 3},
        // The wilds alone pay more than four ropes would.
        {4101, "Rope Crab Rope Crab Rope/Lantern Lantern Lantern Rope Whale/Anchor Ship Anchor Ship Anchor",
            "Lantern 3 on 0: 750, Rope 5 on 9: 1000, Anchor 3 on 10: 100", 11},
        {4101, "Rope Crab Rope Crab Rope/Lantern Lantern Moon Lantern Whale/Anchor Ship Anchor Ship Anchor", "", 1},
        {4101, "Rope Moon Rope Crab Moon/Whale Crab Chest Moon Whale/Anchor Ship Anchor Moon Anchor", "Moons 4: 2000"},
        {4101, "Chest Crab Rope Crab Rope/Whale Crab Chest Rope Chest/Anchor Ship Anchor Ship Anchor", "Chests 3: 0"},
        {4101, "Chest Crab Rope Crab Rope/Whale Crab Chest Rope Whale/Anchor Ship Anchor Ship Anchor", ""},
        // The engine is a wild that doesn't replace stars.
        {4103, "Fox Hare Fox Hare Fox/Star Engine Star Bell Lamp/Hare Fox Hare Fox Hare", "", 1},
        {4103, "Fox Hare Fox Hare Fox/Star Star Star Star Lamp/Hare Fox Hare Fox Hare", "Star 4 on 0: 5000", 1},
        // Nine reels with one row each.
        {4104, "Rose Spotlight Rose Pearl Mask Pearl Fan Pearl Mask", "Rose 3 on 0: 80, Pearls 3: 90", 9},
        {4105, "Seal Gull Seal Gull Seal/FlagRed FlagBlue Light FlagGold Seal/Gull Seal Gull Seal Gull/Horn Net Horn Net Horn",
            "Flags 4 on 0: 80", 1},
        {4105, "Seal Gull Seal Gull Seal/FlagRed FlagRed Light FlagGold Seal/Gull Seal Gull Seal Gull/Horn Net Horn Net Horn",
            "FlagRed 3 on 0: 100", 1},
    };
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.window);
        const SlotBook& book = bookOf(expected.machine);
        const Stake stake{.lines = expected.lines, .lineBet = 10};
        EXPECT_EQ(told(book, judge(book, windowOf(book, expected.window), stake, SpinKind::Bet)), expected.wins);
    }
    Value broken = packedShelf().spec("SlotMachineSpec", 4103), symbols = broken["symbols"];
    Value engine = symbols[8];
    engine.set("height", 2);
    symbols.setAt(8, engine);
    broken.set("symbols", symbols);
    EXPECT_THROW(SlotBook{broken}, DataError) << "three pieces of an engine are not one and a half";
}

// Compared with the values calculated when the strips were designed.
TEST(Judge, PaysBackWhatTheMachinesPromise)
{
    struct Case {
        int machine;
        double lines, scatters, freeSpins;
        std::optional<double> bonus; // only for games without skill
        double gifts = 0;
    };
    const Case cases[] = {{4101, 64.4, 4.4, 16.2, 14.8}, {4102, 63.2, 2.9, 15.5, {}, 4.6}, {4103, 54.8, 3.5, 22.4, 14.1},
        {4104, 38.3, 28.5, 16.9, 13.6}, {4105, 58.2, 3.2, 20.3, {}}};
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.machine);
        Random random(7);
        const house::Returns found = returnsOf(bookOf(expected.machine), 2'000'000, random);
        EXPECT_NEAR(found.lines * 100, expected.lines, 0.5);
        EXPECT_NEAR(found.scatters * 100, expected.scatters, 0.5);
        EXPECT_NEAR(found.freeSpins * 100, expected.freeSpins, 0.8);
        EXPECT_NEAR(found.bonus * 100, expected.bonus.value_or(found.bonus * 100), 0.5);
        EXPECT_NEAR(found.more * 100, expected.gifts, 0.3);
    }
}

TEST(Wish, EverySymbolComesAloneOnEveryLine)
{
    Random random(1);
    for (int machine : {4101, 4102, 4103, 4104, 4105}) {
        const SlotBook& book = bookOf(machine);
        const Stake stake{.lines = book.lines.size(), .lineBet = 5};
        for (int symbol = 0; symbol < int(book.names.size()); ++symbol) {
            for (int count = 3; book.isWildable(symbol) && count <= int(book.lines[0].size()); ++count) {
                for (size_t line = 0; line < book.lines.size(); ++line) {
                    const std::string code = std::to_string(count) + "x" + book.names[size_t(symbol)].toText();
                    SCOPED_TRACE(code + " on line " + std::to_string(line));
                    const auto wins
                        = judge(book, compose(book, house::Wish::symbols(code, int(line)), stake, random), stake, SpinKind::Bet);
                    ASSERT_EQ(wins.size(), 1u);
                    EXPECT_EQ(wins[0].line, int(line));
                    EXPECT_EQ(wins[0].payout, book.linePay(symbol, count).pay * 5);
                }
            }
        }
        EXPECT_TRUE(judge(book, compose(book, house::Wish::lose(), stake, random), stake, SpinKind::Bet).empty());
    }
}

namespace {

class Machine : public testing::Test {
protected:
    Machine()
    {
        game.ask("user/login", {{"kesId", "1001"}}); // the account is created at level 6
        game.openHarbours();
        game.ask("slots/sit?specId=4101");
    }
    net::Form bet(double lineBet = 5, size_t lines = 20)
    {
        const SlotBook& book = bookOf(4101);
        Value played = Value::list();
        for (size_t line = 0; line < lines; ++line)
            played.add(book.paylines[line % book.paylines.size()]);
        return {{"wager", Value(lineBet).toText()}, {"lines", json::write(played)}, {"bankId", "4101"}, {"specId", "4101"},
            {"rrid", std::to_string(++_request)}};
    }
    net::Form freeSpin() { return {{"free", "true"}, {"bankId", "4101"}, {"rrid", std::to_string(++_request)}}; }
    Value spin(net::Form form) { return game.ask("slots/dospin", std::move(form)); }
    Value wished(const char* wish)
    {
        game.casino().plan().spin(house::Wish::read(json::read(wish)));
        return spin(bet())["spin"];
    }
    Value spinAt(int machine)
    {
        if (guest().slots.machine != machine)
            game.ask("slots/sit?specId=" + std::to_string(machine));
        const Value& lines = packedShelf().spec("SlotMachineSpec", machine)["paylines"];
        return spin({{"wager", std::to_string(100 / lines.size())}, {"lines", json::write(lines)},
            {"specId", std::to_string(machine)}, {"rrid", std::to_string(++_request)}});
    }
    Value wishedAt(int machine, const char* wish)
    {
        game.casino().plan().spin(house::Wish::read(json::read(wish)));
        return spinAt(machine);
    }
    house::Guest& guest() { return *game.casino().guest("1001"); }
    TestGame game;

private:
    int _request = 0;
};

}

TEST_F(Machine, HasASeatWithTheBetsOfThePlayersLevel)
{
    const Value seat = game.ask("slots/sit?specId=4101");
    EXPECT_EQ(seat["validLineBets"], Value::list({1, 5, 10, 15, 20}));
    EXPECT_EQ(seat["defaultLineBet"], 10);
    EXPECT_EQ(seat["game"]["specId"], 4101);
    EXPECT_EQ(seat["game"]["players"]["1001"]["playerId"], "1001");
    EXPECT_EQ(game.ask("slots/get", {{"rev", seat["game"]["revision"].toText()}})["status"], "UNCHANGED");
    guest().xp = 7500; // level 10, from a reward: the client hears of it a moment later
    EXPECT_EQ(spin(bet(10))["status"], "OK");
    EXPECT_EQ(spin(bet(2))["status"], "FAIL");
    const Value answer = spin(bet());
    EXPECT_GT(answer["game"]["revision"].toNumber(), seat["game"]["revision"].toNumber());
    EXPECT_EQ(game.ask("slots/get", {{"rev", "1"}})["game"]["revision"], answer["game"]["revision"]);
    EXPECT_EQ(game.ask("slots/leave")["currencies"]["CHIPS"], answer["spin"]["finalChips"]);
    EXPECT_EQ(spin(bet())["code"], 404) << "the guest has left";
    EXPECT_EQ(game.ask("slots/sit?specId=99")["status"], "FAIL");
    EXPECT_EQ(game.ask("slots/sit?specId=4311")["defaultLineBet"], 100) << "where bets are high, the lowest";
    EXPECT_EQ(game.ask("slots/sitwithfriend?playerId=901&specId=4102")["game"]["specId"], 4102);
}

// As on the client's map. A harbour may also have been unlocked before its time.
TEST_F(Machine, InTheHarbourOpensWithItsLight)
{
    const auto isOpen
        = [&](int machine) { return game.ask("slots/sit?specId=" + std::to_string(machine))["status"] == Value("OK"); };
    guest().unlockedThemes.clear();
    EXPECT_TRUE(isOpen(4101));
    EXPECT_FALSE(isOpen(4102));
    EXPECT_EQ(game.ask("slots/sitwithfriend?playerId=901&specId=4102")["status"], "FAIL");
    EXPECT_EQ(guest().slots.machine, 4101);
    for (int piece = 410101; piece <= 410112; ++piece)
        collect(guest(), packedShelf(), piece, 4101, game.casino().now());
    EXPECT_TRUE(isOpen(4102));
    game.ask("common/collectibles", {{"collectionSpecId", "4101"}});
    EXPECT_EQ(guest().count("CollectibleSpec", 410101), 0);
    EXPECT_TRUE(isOpen(4102)) << "although it is collected again";
    EXPECT_FALSE(isOpen(4103));
    guest().add("CompleteCollectionSpec", 4102);
    guest().add("MapTicketSpec", 1, 6 - guest().count("MapTicketSpec", 1));
    EXPECT_TRUE(isOpen(4103));
    guest().add("MapTicketSpec", 1, -1);
    EXPECT_FALSE(isOpen(4103)) << "a torch is missing";
    guest().unlockedThemes = {4103};
    EXPECT_TRUE(isOpen(4103));
}

TEST_F(Machine, BooksTenThousandSpinsToTheLastChip)
{
    guest().chips = 1e6;
    const double xp = guest().xp;
    double chips = guest().chips, series = 0;
    int paid = 0, left = 0, found = 0, silent = 0;
    double learned = 0;
    for (int at = 0; at < 10'000; ++at) {
        const bool isFree = left > 0;
        guest().xp = xp; // a new level would change the allowed bets
        const Value answer = spin(isFree ? freeSpin() : bet());
        const Value& spin = answer["spin"];
        double outcomes = 0;
        int lines = 0;
        for (const Value& outcome : spin["outcomes"].items()) {
            outcomes += outcome["payout"].toNumber() * outcome["multiplier"].toNumber();
            lines += outcome.has("payline");
        }
        paid += !isFree;
        left += spin["freeSpinsAwarded"].toInt32() - isFree;
        series = isFree ? series + outcomes : 0;
        chips += outcomes - (isFree ? 0 : 100);
        for (const Value& event : answer["playerEvents"].items()) {
            found += event["_type"] == Value("ObtainedCollectible");
            chips += event["_type"] == Value("ObtainedCollection") ? event["amount"].toNumber() : 0;
        }
        ASSERT_EQ(lines, 20);
        ASSERT_EQ(spin["payout"], outcomes);
        ASSERT_EQ(spin["spinType"], isFree ? "FREE" : "BET");
        ASSERT_EQ(spin["freeSpinsRemaining"], left);
        ASSERT_EQ(spin["endingXp"], xp + spin["xp"].toNumber());
        learned += spin["xp"].toNumber();
        silent += !isFree && !spin["xp"].toNumber();
        if (isFree) {
            ASSERT_EQ(spin["totalFreeSpinWinnings"], series);
        }
        ASSERT_EQ(guest().chips, chips);
    }
    EXPECT_NEAR(learned, 10 * paid, 20) << "nothing is lost";
    EXPECT_GT(silent, paid / 2) << "moments in which something else may come";
    EXPECT_LT(paid, 10'000);
    EXPECT_EQ(found, 12);
    const Value profile = game.ask("common/playerProfile", {{"playerId", "1001"}});
    EXPECT_EQ(profile["stats"]["gameStats"][0]["stats"]["SLOTS_SPINS"], 10'000) << "free ones are among those that won";
}

TEST_F(Machine, TakesASpinOnce)
{
    const net::Form form = bet();
    const Value first = spin(form);
    EXPECT_EQ(spin(form), first);
    EXPECT_EQ(guest().chips, first["spin"]["finalChips"].toNumber());
    game.casino().plan().mishap({.path = "slots/dospin", .kind = house::Mishap::HangUp});
    const net::Form lost = bet();
    EXPECT_TRUE(spin(lost).isNone());
    const double chips = guest().chips;
    EXPECT_EQ(spin(lost)["spin"]["finalChips"], chips) << "it was taken; only its answer was lost";
}

TEST_F(Machine, RefusesWhatIsNotPossible)
{
    const double chips = guest().chips;
    net::Form foreign = bet(), otherLines = bet();
    foreign[3].second = "4102";
    otherLines[1].second = "[[0,0,0,0,1]]";
    guest().slots.machine = 4101;
    for (const net::Form& form : {bet(3), bet(100), bet(-5), bet(5, 0), bet(5, 21), foreign, otherLines, freeSpin()}) {
        const Value answer = spin(form);
        EXPECT_EQ(answer["status"], "FAIL") << json::write(answer);
        EXPECT_FALSE(answer["message"].toText().empty());
    }
    EXPECT_EQ(guest().chips, chips);
    guest().chips = 99;
    EXPECT_EQ(spin(bet())["status"], "FAIL");
    EXPECT_EQ(spin(bet(1))["status"], "OK");
}

// A newer version of the machine may have fewer lines than the one at which the spins were given.
TEST_F(Machine, PlaysOlderSpinsOnTheLinesThatItHas)
{
    const Stake older{.lines = 50, .lineBet = 5};
    guest().slots.freeSpins[4101] = {.spins = 1, .stake = older};
    guest().slots.socialSpins[4101] = 1;
    guest().slots.lastBets[4101] = older;
    for (const net::Form& form : {freeSpin(), net::Form{{"social", "true"}, {"rrid", "social"}}}) {
        const Value outcomes = spin(form)["spin"]["outcomes"];
        EXPECT_EQ(outcomes[19]["index"], 19);
        EXPECT_NE(outcomes[20]["index"], 20);
    }
}

// Out of chips, the guest can still play what others have given. On a single line, the last chips last longer.
TEST_F(Machine, OffersChipsAfterTheLastSpin)
{
    guest().slots.socialSpins[4101] = 2;
    for (const bool isGift : {true, false}) {
        guest().chips = isGift ? 0 : 31;
        for (const bool isLast : {false, true}) {
            game.casino().plan().spin(house::Wish::lose());
            const Value answer = spin(isGift ? net::Form{{"social", "true"}, {"rrid", isLast ? "last" : "first"}} : bet(15, 1));
            const auto isOffer = [](const Value& event) { return event["_type"] == Value("BustOutBonus"); };
            EXPECT_EQ(std::ranges::any_of(answer["playerEvents"].items(), isOffer), isLast) << isGift;
        }
    }
}

TEST_F(Machine, GrantsWishes)
{
    EXPECT_EQ(wished(R"({"symbols": "5xWhale"})")["payout"], 2500);
    EXPECT_EQ(wished(R"({"win": 300})")["payout"], 300);
    EXPECT_EQ(wished(R"({"lose": true})")["payout"], 0);
    const Value moons = wished(R"({"freeSpins": true})");
    EXPECT_EQ(moons["freeSpinsAwarded"], 8);
    EXPECT_EQ(moons["payout"], 200);
    EXPECT_FALSE(moons.has("windowContext")) << "no strip tells it";

    const Value chests = wished(R"({"bonus": [3, 5, 1, 2, 8]})");
    const Value bonus = chests["outcomes"][20];
    EXPECT_EQ(bonus["payout"], 1900);
    EXPECT_EQ(bonus["bonusResult"]["bet"], 100);
    EXPECT_EQ(bonus["bonusResult"]["stages"][0]["picks"].size(), 5u);
    EXPECT_EQ(bonus["bonusResult"]["stages"][0]["picks"][4]["amount"], 8);
    EXPECT_EQ(bonus["bonusResult"]["stages"][0]["choices"].size(), 12u);

    const Value ropes
        = wished(R"({"window": [["Rope", "Lantern", "Rope", "Crab", "Ship"], ["Crab", "Ship", "Crab", "Ship", "Crab"],
        ["Ship", "Anchor", "Ship", "Anchor", "Ship"]]})")["outcomes"][1];
    EXPECT_EQ(ropes["win"]["symbols"], Value::list({"Rope", "Lantern", "Rope"})) << "each cell by its own name";

    game.casino().plan().spin(house::Wish::read(json::read(R"({"collectible": 410107, "event": {"_type": "DirectMessage"}})")));
    EXPECT_EQ(spin(bet())["playerEvents"].size(), 2u);
    EXPECT_EQ(guest().count("CollectibleSpec", 410107), 1);

    try {
        Random random(1);
        compose(bookOf(4101), house::Wish::win(2501), {.lines = 20, .lineBet = 5}, random);
        ADD_FAILURE() << "no line pays 2501";
    } catch (const house::Unplayable& error) {
        EXPECT_EQ(error.below, 2500);
        EXPECT_EQ(error.above, 5000);
    }
    const double chips = guest().chips;
    EXPECT_TRUE(wished(R"({"win": 2501})").isNone());
    EXPECT_EQ(game.takeFaults().size(), 1u);
    EXPECT_EQ(guest().chips, chips);
    EXPECT_THROW(house::Wish::read(json::read(R"({"luck": 1})")), DataError);
}

// The client shows it with its dialog. But what another answer has told, the next spin doesn't take away.
TEST_F(Machine, LeavesOutTheRewardOfACollection)
{
    for (int piece = 410101; piece < 410112; ++piece)
        guest().add("CollectibleSpec", piece);
    const auto leftOut = [&](const Value& spin) { return guest().chips - spin["finalChips"].toNumber(); };
    EXPECT_EQ(leftOut(wished(R"({"collectible": 410112})")), 25'000);
    EXPECT_EQ(leftOut(spin(bet())["spin"]), 25'000);
    game.ask("common/social/sendGift", {{"giftType", "DRINK"}, {"specId", "501"}, {"recipientId", "901"}});
    EXPECT_EQ(leftOut(spin(bet())["spin"]), 0);
}

TEST_F(Machine, HidesMoneyOrFreeSpinsInAGift)
{
    const Value money = wishedAt(4102, R"({"gift": 8})")["spin"];
    EXPECT_EQ(money["mysteryBonus"], true);
    EXPECT_EQ(money["payout"], 900) << "eight bets in the gift, one for the symbols";
    EXPECT_EQ(money["freeSpinsAwarded"], 0);
    const Value spins = wishedAt(4102, R"({"gift": "spins"})")["spin"];
    EXPECT_EQ(spins["mysteryBonus"], true);
    EXPECT_EQ(spins["payout"], 100);
    EXPECT_EQ(spins["freeSpinsAwarded"], 8);
    for (int left = 8; left > 0;) {
        const Value free = spin(freeSpin())["spin"];
        EXPECT_FALSE(free.has("mysteryBonus"));
        left = free["freeSpinsRemaining"].toInt32();
    }
}

TEST_F(Machine, FillsAPotUntilSomebodyWinsIt)
{
    EXPECT_FALSE(game.ask("slots/sit?specId=4101").has("themeState"));
    const Value before = game.ask("slots/sit?specId=4103")["themeState"];
    EXPECT_GE(before["progressiveJackpot"].toNumber(), 50'000);
    game.step(60);
    const Value grown = wishedAt(4103, R"({"lose": true})")["themeState"];
    const Value later = spinAt(4103)["spin"]["themeState"];
    EXPECT_EQ(later["pjCachedOneMinute"], before["progressiveJackpot"]);
    EXPECT_NEAR(later["progressiveJackpot"].toNumber(), before["progressiveJackpot"].toNumber() + 60 * 4 + 2, 1);

    game.casino().jackpot(4103)->bet(1e6);
    const double full = game.casino().jackpot(4103)->amount();
    game.step(180);
    EXPECT_GE(game.casino().jackpot(4103)->amount(), full) << "what the players have put in stays there";

    const double chips = guest().chips;
    const Value won = wishedAt(4103, R"({"jackpot": true})")["spin"];
    const Value& line = won["outcomes"][0];
    EXPECT_EQ(line["outcome"], "Jackpot");
    EXPECT_EQ(line["pteName"], "ProgressiveWin");
    EXPECT_EQ(line["symbols"], Value::list({"Star", "Star", "Star", "Star", "Star"}));
    EXPECT_GE(line["payout"].toNumber(), later["progressiveJackpot"].toNumber());
    EXPECT_EQ(guest().chips, chips - 100 + line["payout"].toNumber());
    const Value& state = won["themeState"];
    for (const char* figure : {"progressiveJackpot", "pjCachedOneMinute", "pjCachedTwoMinute"})
        EXPECT_EQ(state[figure], 50'000) << figure;
    EXPECT_EQ(state["lastWinnerWinAmount"], line["payout"]);
    EXPECT_EQ(state["lastWinnerPlayerIdentity"]["userId"], "1001");
    const Value winners = game.ask("slots/getjackpotwinners")["winners"];
    const auto own = std::ranges::find(winners.items(), Value("1001"), [](const Value& win) { return win["sender"]["userId"]; });
    ASSERT_NE(own, winners.items().end());
    EXPECT_EQ((*own)["amount"], line["payout"]);
    const auto amountOf = [](const Value& win) { return win["amount"].toNumber(); };
    EXPECT_TRUE(std::ranges::is_sorted(winners.items(), std::greater(), amountOf)) << "their places are numbered";
    const Value profile = game.ask("common/playerProfile", {{"playerId", "1001"}});
    EXPECT_EQ(profile["stats"]["gameStats"][0]["stats"]["SLOTS_PROGRESSIVE_WIN"], 1);
    EXPECT_EQ(game.ask("common/getslotthemestates")["themeStates"].size(), 3u);
    EXPECT_TRUE(wishedAt(4101, R"({"jackpot": true})").isNone()) << "there is none";
    EXPECT_EQ(game.takeFaults().size(), 1u);

    // After some time a neighbour wins the jackpot too.
    game.step(24 * 3600);
    EXPECT_NE(game.ask("common/getslotthemestates")["themeStates"][0]["lastWinnerPlayerIdentity"]["userId"], "1001");
}

TEST_F(Machine, NamesAllDrumsWhereEachCellIsOne)
{
    const Value pearls = wishedAt(4104, R"({"symbols": "5xPearl"})")["spin"];
    ASSERT_EQ(pearls["window"].size(), 1u);
    const Value& count = pearls["outcomes"][10];
    EXPECT_EQ(count["_type"], "SlotsColumnCountWin");
    EXPECT_EQ(count["count"], 5);
    EXPECT_EQ(count["payout"], 500);
    EXPECT_EQ(count["offsets"].size(), 9u);
    EXPECT_EQ(count["symbols"].size(), 5u);
    const Value roses = wishedAt(4104, R"({"symbols": "3xRose", "line": 2})")["spin"];
    EXPECT_EQ(roses["outcomes"][2]["symbols"], roses["window"][0]);
    EXPECT_EQ(roses["outcomes"][2]["win"]["symbols"], roses["window"][0]);
}

TEST(Tour, ShowsANewGuestWhatThereIs)
{
    TestKernel kernel;
    house::Casino casino(packedShelf(), kernel.time, {.hasTour = true});
    house::Guest& guest = casino.open();
    guest.unlockedThemes = {4102, 4103, 4104, 4105};
    const std::string session = casino.admit(guest);
    auto ask = [&](const std::string& target, const std::string& form) {
        const house::Headers headers
            = {{"Cookie", "JSESSIONID=" + session}, {"Content-Type", "application/x-www-form-urlencoded"}};
        return json::read(casino.answer(house::Request::read("POST", "/vsr/" + target, headers, Bytes(form))).body.text());
    };
    ask("slots/sit?specId=4101", "");
    const std::string lines = json::write(packedShelf().spec("SlotMachineSpec", 4101)["paylines"]);
    std::vector<double> payouts;
    for (int spin = 0; spin < 8; ++spin)
        payouts.push_back(ask("slots/dospin", "wager=5&lines=" + lines)["spin"]["payout"].toNumber());
    EXPECT_EQ(payouts, std::vector<double>({150, 50, 0, 400, 0, 200, 2500, 0}));
    EXPECT_TRUE(ask("slots/dospin", "wager=5&lines=" + lines)["spin"]["outcomes"][20].has("bonusResult"));

    for (int machine : {4102, 4103, 4104, 4105}) {
        ask("slots/sit?specId=" + std::to_string(machine), "");
        const Value& all = packedShelf().spec("SlotMachineSpec", machine)["paylines"];
        const std::string form = "wager=" + std::to_string(100 / all.size()) + "&lines=" + json::write(all);
        int wins = 0, freeSpins = 0;
        for (int spin = 0; spin < 9; ++spin) {
            const Value result = ask("slots/dospin", form)["spin"];
            EXPECT_FALSE(result.isNone()) << machine << " " << spin;
            wins += result["payout"].toNumber() > 0;
            freeSpins += result["freeSpinsAwarded"].toInt32();
        }
        EXPECT_GE(wins, 4) << machine;
        EXPECT_GT(freeSpins, 0) << machine;
    }
}

TEST_F(Machine, BringsItsContent)
{
    ByteReader slices(
        game.ask("staticdataslice", {{"slices", R"({"specs": {"type": "SlotMachineSpec", "ids": [4101, 99]}})"}}).bytes());
    const Value specs = amf::read(slices)["specs"];
    ASSERT_EQ(specs.size(), 1u);
    EXPECT_EQ(specs[0]["symbols"].size(), 11u);

    const std::string hashes = game.ask("asset_hash", {{"filter", "HarbourLights|nothing"}}).toText();
    EXPECT_NE(hashes.find("\tHarbourLights.pack\n"), hashes.npos);
    EXPECT_EQ(hashes.find("Clockwork"), hashes.npos);

    const auto pack = game.send({.address = std::string(TestGame::server) + "layoutDataFiltered?filter=HarbourLights"});
    ByteReader layouts(pack->body);
    EXPECT_EQ(amf::read(layouts)["data"], Value(*packedShelf().find("HarbourLights.pack")));
}
