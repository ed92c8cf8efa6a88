#include "app/Features.h"
#include "bonusGames/WaveStageOutcome.h"
#include "core/MathUtil.h"
#include "core/Serialization.h"
#include "data/Amf.h"
#include "data/Json.h"
#include "machines/BlackjackSlots.h"
#include "machines/HandBuiltMachines.h"
#include "machines/PickBonus.h"
#include "machines/SlotMachineSpec.h"
#include "machines/SlotsBetResponse.h"
#include "slots/Returns.h"
#include "slots/Wish.h"
#include "support/game/TestGame.h"

// The machines built by hand: from their specs to the client's records of their answers.
using data::betable::SlotsBetResponse;
using house::SlotBook;
using house::SpinKind;

namespace {

const Value& specOf(int machine)
{
    const Value& withReels = packedShelf().spec("SlotMachineSpec", machine);
    return withReels.isNone() ? packedShelf().spec("BJSlotMachineSpec", machine) : withReels;
}

class ByHand : public testing::Test {
protected:
    ByHand()
    {
        features::installMachines(game);
        features::installBonusGames(game);
        serializer.defaultPackages = {"dataModel", "dataModel.spec", "dataModel.slots"};
        game.ask("user/login", {{"kesId", "1001"}});
        guest().xp = 1e9;
        guest().chips = 1e6;
    }
    // The client's record of a spin on all lines.
    template <class Response = SlotsBetResponse> Ref<Response> spin(int machine, const char* wish = nullptr, bool isFree = false)
    {
        if (guest().slots.machine != machine)
            game.ask("slots/sit?specId=" + std::to_string(machine));
        if (wish)
            game.casino().plan().spin(house::Wish::read(json::read(wish)));
        const Value& lines = specOf(machine)["paylines"];
        net::Form form = {{"specId", std::to_string(machine)}, {"rrid", std::to_string(++_request)}};
        if (isFree)
            form.emplace_back("free", "true");
        else {
            form.emplace_back("wager", std::to_string(wager));
            form.emplace_back("lines", json::write(lines));
        }
        answer = game.ask("slots/dospin", std::move(form));
        EXPECT_EQ(answer["status"], "OK") << json::write(answer);
        answer = answer["spin"];
        return serializer.fromObject<Response>(answer);
    }
    house::Guest& guest() { return *game.casino().guest("1001"); }

    TestGame game;
    util::Serialization serializer{util::Serialization::Strict};
    Value answer;
    int wager = 200;

private:
    int _request = 0;
};

}

TEST_F(ByHand, SixSailsPaysDoubleAtNight)
{
    const auto row = spin(4120, R"({"symbols": "3xPuffin"})");
    ASSERT_TRUE(row);
    EXPECT_EQ(row->payout, 40 * wager);
    EXPECT_EQ(row->outcomes.size(), 20u);

    const auto crates = spin(4120, R"({"bonus": [12, 6, 5, 4]})");
    const auto& game = dynamic_cast<const dataModel::bonus::PickBonusGameOutcome&>(*crates->outcomes.back()->bonusResult);
    EXPECT_EQ(game.bet, 20 * wager);
    ASSERT_EQ(game.stages[0]->picks.size(), 4u);
    EXPECT_EQ(game.stages[0]->choices.size(), 10u);
    EXPECT_EQ(crates->outcomes.back()->payout, 27 * 20 * wager);

    EXPECT_EQ(spin(4120, R"({"freeSpins": true})")->freeSpinsAwarded, 8);
    const auto night = spin(4120, R"({"symbols": "3xPuffin"})", true);
    EXPECT_EQ(night->payout, 80 * wager);
    EXPECT_EQ(night->multiplier, 1);
    EXPECT_EQ(night->spinPayout(), night->payout);
    EXPECT_EQ(night->freeSpinsRemaining, 7);
}

// A lantern covers four cells: its own, the one towards the middle, and both on the next reel. Only the server calculates with
// them; the window keeps the drawn symbols.
TEST_F(ByHand, LanternsGrowWhereOnlyTheHouseSeesIt)
{
    const auto grown = spin(4111, R"({"window": [
        ["Ace", "Wild", "Ten", "Jack", "Nine"], ["Ace", "Jack", "Nine", "Ace", "Ten"],
        ["King", "Queen", "Ten", "Nine", "Jack"], ["Queen", "Jack", "Nine", "Ten", "King"]]})");
    EXPECT_EQ(grown->window[0][2], "Ten") << "the client grows it";
    const auto& line = *grown->outcomes[0]; // line 1 1 1 1 1
    EXPECT_EQ(line.payout, 15 * wager) << "four aces, two of them lanterns";
    EXPECT_EQ(line.win->symbols, (std::vector<std::string>{"Ace", "Jack", "Nine", "Ace"}));
    EXPECT_FALSE(grown->machineExtraInfo);
}

TEST_F(ByHand, LampsOfOldBrassDouble)
{
    const char* lamps = R"({"window": [["Bell", "Berry", "Shell"], ["Wild2X", "Seven", "Wild2X"], ["Berry", "Shell", "Bell"]]})";
    EXPECT_EQ(spin(4115, lamps)->payout, 200 * wager);
    const char* three = R"({"window": [["Bell", "Berry", "Shell"], ["Wild2X", "Wild2X", "Wild2X"], ["Berry", "Shell", "Bell"]]})";
    EXPECT_EQ(spin(4115, three)->outcomes[0]->payout, 1000 * wager);
    EXPECT_EQ(spin(4115, R"({"freeSpins": true})")->freeSpinsAwarded, 10);
    EXPECT_EQ(spin(4115, three, true)->outcomes[0]->payout, 10'000 * wager);
}

TEST_F(ByHand, TheProjectorTurnsFiguresAndItsLightStays)
{
    const auto special = spin(4114, R"({"special": true})");
    EXPECT_EQ(special->outcomes.back()->symbols, std::vector<std::string>{"Special"});
    const auto& drawn = dynamic_cast<const dataModel::slots::OriginalWindow&>(*special->machineExtraInfo).window;
    int turned = 0;
    for (size_t row = 0; row < 4; ++row) {
        for (size_t reel = 0; reel < 5; ++reel) {
            const std::string &before = drawn[row][reel], &after = special->window[row][reel];
            turned += before != after;
            EXPECT_EQ(after, before == after ? before : "Major1Wild" + before.substr(before.size() - 1));
        }
    }
    EXPECT_GE(turned, 3);

    for (const Value& reel : specOf(4114)["reels"]["sets"]["FREE"]["reelSymbolNames"].items())
        EXPECT_EQ(std::ranges::count(reel.items(), Value("Major1a")), 0) << "the figure chosen for free spins looks like it";
    spin(4114, R"({"freeSpins": true})");
    spin(4114, R"({"window": [
        ["Ten", "Major1Wilda", "Ten", "Jack", "Nine"], ["Ace", "Major1Wildb", "Nine", "Ace", "Ten"],
        ["King", "Major1Wildc", "Ten", "Nine", "Jack"], ["Queen", "Major1Wildd", "Nine", "Ten", "King"]]})",
        true);
    const auto lit = spin(4114, R"({"window": [
        ["Ace", "Ten", "Ace", "Jack", "Nine"], ["Ace", "Ten", "Ace", "Nine", "Ten"],
        ["King", "Queen", "Ten", "Nine", "Jack"], ["Queen", "Jack", "Nine", "Ten", "King"]]})",
        true);
    EXPECT_EQ(lit->window[1][1], "Ten") << "the light lies over it";
    EXPECT_EQ(lit->outcomes[0]->payout, 10 * wager);
    EXPECT_EQ(lit->outcomes[0]->win->symbols, (std::vector<std::string>{"Ace", "Ten", "Ace"}));
}

TEST_F(ByHand, TheTownFallsAsleep)
{
    for (const bool isFree : {false, true}) {
        const auto asleep = spin(4117, R"({"special": true})", isFree);
        EXPECT_TRUE(dynamic_cast<const dataModel::slots::InfectedSpinOutcome*>(asleep->outcomes.back().get()));
        for (const auto& row : asleep->window) {
            for (const char* awake : {"General", "Nurse", "Scientist", "MP"})
                EXPECT_EQ(std::ranges::count(row, awake), 0);
        }
        if (!isFree)
            spin(4117, R"({"freeSpins": true})");
    }
}

// Each possible course of a bonus game. The parts shown to the player must add up to the amount paid.
TEST_F(ByHand, BonusGamesEndOnTheSumThatIsPaid)
{
    using namespace dataModel::bonus;
    const auto played = [this](int machine, const char* wish) {
        const double before = guest().chips;
        const auto spin = this->spin(machine, wish);
        const auto& outcome = *spin->outcomes.back();
        EXPECT_GT(outcome.payout, 0);
        EXPECT_EQ(spin->payout, outcome.payout);
        EXPECT_EQ(guest().chips, before - double(specOf(machine)["paylines"].size()) * wager + outcome.payout);
        return spin->outcomes.back();
    };
    for (const char* wish : {R"({"tins": [300, "PICKS", "ADDITION", 75]})", R"({"bonus": true})"}) {
        const auto outcome = played(4114, wish);
        const auto& stage = *dynamic_cast<const PickBonusGameOutcome&>(*outcome->bonusResult).stages[0];
        EXPECT_EQ(stage.choices.size(), 24u);
        int64_t tally = 0, times = 1, left = 5;
        for (const auto& pick : stage.picks) {
            --left;
            if (pick->type == PickGamePrize::PICKS)
                left += int64_t(pick->amount());
            else if (pick->type == PickGamePrize::BONUS_MULTIPLIER_ADDITION) {
                tally = tally / times * (times + int64_t(pick->amount()));
                times += int64_t(pick->amount());
            } else
                tally += int64_t(pick->amount() * 20 * wager / 50 * double(times));
        }
        EXPECT_EQ(left, 0);
        EXPECT_EQ(outcome->payout, tally);
    }
    for (const auto& [wish, name] : std::map<const char*, const char*>{{R"({"bun": "plain"})", "Just a Bun"},
             {R"({"bun": 1})", "Single Bun"}, {R"({"bun": 2})", "Double Bun"}, {R"({"bun": 3})", "Triple Bun"}}) {
        const auto outcome = played(4116, wish);
        const auto& bun = dynamic_cast<const BurgerBuilderOutcome&>(*outcome->bonusResult);
        EXPECT_EQ(bun.recipe->name, name);
        int sum = 0;
        for (const auto& topping : bun.recipe->toppings)
            sum += topping[1] * topping[2];
        EXPECT_EQ(bun.recipe->totalPayout, sum);
        EXPECT_EQ(outcome->payout, sum * bun.bet);
        EXPECT_EQ(bun.recipe->toppings.back()[0], 0) << "a bun closes it";
    }
    for (const char* end : {"VICTORY", "OVERRUN"}) {
        const auto outcome = played(4117, (R"({"lane": ")" + std::string(end) + R"("})").c_str());
        const auto& lane = dynamic_cast<const ZombieEscapeOutcome&>(*outcome->bonusResult);
        EXPECT_EQ(lane.result, end);
        EXPECT_EQ(lane.pickBoard.size(), 20u);
        double sum = lane.result == "VICTORY" ? 2 * 20 * wager : 0;
        for (const auto& round : lane.rounds)
            sum += round->pickAward;
        EXPECT_EQ(outcome->payout, sum);
        EXPECT_EQ(lane.totalPayout, sum);
    }
}

TEST_F(ByHand, DiversMultiplyAndCountTheirPearls)
{
    using dataModel::slots::DazeveriMachineState;
    const auto pearls
        = [](const SlotsBetResponse& spin) { return dynamic_cast<const DazeveriMachineState&>(*spin.machineState).pearlCount; };
    const auto pendants = spin(4118, R"({"window": [["Kelp", "Snail", "Squid", "Coral", "Snail"],
        ["Turtle", "PendantWild", "PendantWild", "Snail", "Kelp"], ["Snail", "Coral", "Kelp", "Squid", "Coral"]]})");
    EXPECT_EQ(pendants->multiplier, 3);
    EXPECT_EQ(pendants->outcomes[0]->payout, 25 * wager) << "each line by itself";
    EXPECT_EQ(pendants->spinPayout(), pendants->payout);
    EXPECT_EQ(pearls(*pendants), 0);

    spin(4118, R"({"freeSpins": true})");
    const char* three = R"({"window": [["Kelp", "PearlShell", "Squid", "Coral", "Snail"],
        ["Turtle", "Coral", "PearlShell", "Snail", "Kelp"], ["Snail", "Coral", "Kelp", "PearlShell", "Coral"]]})";
    for (const auto& [found, spins] : {std::pair(3, 3), {6, 0}, {9, 3}, {11, 3}, {11, 0}}) {
        const auto dive = spin(4118, three, true);
        EXPECT_EQ(pearls(*dive), found);
        EXPECT_EQ(dive->freeSpinsAwarded, spins);
    }
    EXPECT_EQ(guest().slots.record()["themeState"]["4118"]["pearlCount"], 11);
    EXPECT_EQ(game.ask("slots/sit?specId=4118")["machineState"]["pearlCount"], 11) << "after a reload";
    while (spin(4118, R"({"lose": true})", true)->freeSpinsRemaining > 0) { }
    EXPECT_EQ(pearls(*spin(4118, R"({"lose": true})")), 0);
}

TEST_F(ByHand, LampsStayOnTheTideStairs)
{
    using dataModel::slots::VorevClientState;
    const auto stuck
        = [](const SlotsBetResponse& spin) { return dynamic_cast<const VorevClientState&>(*spin.machineState).stuckSymbols; };
    EXPECT_TRUE(stuck(*spin(4119, R"({"show": "Wild"})")).isEmpty());
    spin(4119, R"({"freeSpins": true})");
    spin(4119, R"({"window": [["Eagle", "Jaguar", "Eagle", "Monkey", "Eagle"], ["Dragon", "Wild", "Dragon", "Warrior", "Eagle"],
        ["Warrior", "Monkey", "StoneSun", "Eagle", "Jaguar"]]})",
        true);
    const auto next = spin(4119, R"({"window": [["Eagle", "Jaguar", "Eagle", "Monkey", "Eagle"],
        ["Dragon", "Monkey", "Dragon", "Warrior", "Eagle"], ["Warrior", "Monkey", "StoneSun", "Eagle", "Jaguar"]]})",
        true);
    EXPECT_EQ(next->window[1][1], "Wild");
    EXPECT_EQ(next->outcomes[0]->payout, 25 * wager);
    const auto cells = stuck(*next);
    ASSERT_EQ(cells.size(), 1u);
    EXPECT_EQ(*cells.find(1)->find(1), "Wild");
}

// Three blackjacks on nine lines; the dealer also draws on a soft 17.
TEST_F(ByHand, CardsPlayNineHandsAgainstTheDealer)
{
    using data::betable::BJSlotsBetResponse;
    using dataModel::slots::BJSlotsOutcome;
    const char* cards = R"({"cards": ["5h", "Ad", "9c", "Ks", "Kd", "3h", "7d", "6h", "4s", "2c", "8d", "5s", "Qh", "4c", "Td",
        "6c", "Ah", "9h", "2d"]})";
    const auto table = spin<BJSlotsBetResponse>(4112, cards);
    ASSERT_EQ(table->outcomes.size(), 9u);
    EXPECT_EQ(table->window[1], (std::vector<std::string>{"Ad", "Kd", "6h", "8d", "4c"}));
    EXPECT_EQ(table->dealerCards, (std::vector<std::string>{"6c", "Ah", "9h", "2d"}));
    EXPECT_EQ(table->dealerHandValues, (std::vector<int32_t>{6, 17, 16, 18}));
    EXPECT_EQ(table->shoeCardsStarting, 312);
    const auto hand
        = [&](size_t line) -> const BJSlotsOutcome& { return dynamic_cast<const BJSlotsOutcome&>(*table->outcomes[line]); };
    EXPECT_EQ(hand(0).handOutcome, "blackjack"); // line 1 1 1 1 1
    EXPECT_EQ(hand(0).handCards.size(), 2u);
    EXPECT_EQ(hand(0).payout, 3 * wager);
    EXPECT_EQ(hand(1).handOutcome, "bust"); // line 0 0 0 0 0: 5 K 7
    EXPECT_EQ(hand(1).handValues, (std::vector<int32_t>{5, 15, 22}));
    EXPECT_EQ(hand(2).handOutcome, "win"); // line 2 2 2 2 2: 9 3 4 5
    EXPECT_EQ(hand(2).handValue, 21);

    const auto aces = spin<BJSlotsBetResponse>(4112, R"({"freeSpins": true})");
    EXPECT_EQ(aces->freeSpinsAwarded, 5);
    EXPECT_EQ(aces->outcomes.back()->freeSpins, 5);
    EXPECT_FALSE(aces->outcomes.back()->payline);
    EXPECT_EQ(aces->outcomes.back()->win->symbols.size(), 4u);
    const auto spread = spin<BJSlotsBetResponse>(4112, R"({"cards": ["9h", "Ad", "7c", "Tc", "8s", "Ac", "As", "9d", "6h", "Td",
        "8c", "5h", "Ah", "7s", "9c", "Ts", "8d"]})");
    EXPECT_EQ(spread->outcomes.back()->symbols, (std::vector<std::string>{"Ad", "Ac", "As", "Ah"}))
        << "from the left, or the client doesn't find them all";
    const auto tie
        = spin<BJSlotsBetResponse>(4112, R"({"cards": ["Th", "Td", "9c", "8s", "8d", "3h", "7d", "6h", "4s", "2c", "8d", "5s",
        "Qh", "4c", "Td", "9c", "9h"]})",
            true);
    EXPECT_EQ(tie->outcomes[0]->payout, wager) << "10 and 8 against 18 in a free spin";

    // A moon takes the best value, and a hand with a soft 17 goes on.
    const auto moon
        = spin<BJSlotsBetResponse>(4113, R"({"cards": ["Zh", "Td", "9c", "6s", "8d", "3h", "3d", "6h", "4s", "2c", "8d",
        "5s", "Qh", "4c", "Td", "9c", "9h"]})");
    const auto& soft = dynamic_cast<const BJSlotsOutcome&>(*moon->outcomes[1]);
    EXPECT_EQ(soft.handValues, (std::vector<int32_t>{11, 17, 20}));
    EXPECT_EQ(soft.handOutcome, "win");

    int shuffles = 0;
    for (int last = 0, at = 0; at < 40; ++at) {
        const int cards = spin<BJSlotsBetResponse>(4112, nullptr, guest().slots.freeSpins[4112].spins > 0)->shoeCardsStarting;
        EXPECT_GT(cards, 106);
        shuffles += cards > last;
        last = cards;
    }
    EXPECT_GT(shuffles, 2);
    EXPECT_LT(shuffles, 8);
}

TEST_F(ByHand, TheWheelLeadsToTheTiles)
{
    using dataModel::bonus::PickBonusGameOutcome;
    const auto plain = spin(4119, R"({"wheel": 25})");
    const auto& wheel = dynamic_cast<const PickBonusGameOutcome&>(*plain->outcomes.back()->bonusResult);
    EXPECT_EQ(plain->outcomes.back()->payout, 25 * 20 * wager);
    ASSERT_EQ(wheel.stages.size(), 1u);
    EXPECT_EQ(wheel.stages[0]->choices.size(), 7u);
    const auto further = spin(4119, R"({"wheel": "GOTO"})");
    const auto& tiles = dynamic_cast<const PickBonusGameOutcome&>(*further->outcomes.back()->bonusResult);
    ASSERT_EQ(tiles.stages.size(), 2u);
    EXPECT_EQ(tiles.stages[0]->picks[0]->type, "GOTO");
    EXPECT_EQ(further->outcomes.back()->payout, tiles.stages[1]->picks[0]->amount() * 20 * wager);
}

TEST_F(ByHand, OneStrollsUnderTheLighthouse)
{
    const Value seat = game.ask("slots/sit?specId=4121");
    EXPECT_EQ(seat["status"], "OK");
    EXPECT_EQ(game.ask("slots/dospin", {{"wager", "1"}, {"lines", "[]"}})["status"], "FAIL") << "nobody bets there";
    const auto cellars = serializer.fromNamed<dataModel::spec::DungeonSlotMachineSpec>(
        packedShelf().spec("DungeonSlotMachineSpec", 4121), "dataModel.spec");
    ASSERT_EQ(cellars->tiles.size(), 5u);
    EXPECT_EQ(cellars->tiles[0]->squares()[2], std::vector<int32_t>(5, 0)) << "open on both sides";
    util::XORShift chance{1, 2, 3, 4};
    EXPECT_EQ(cellars->makeReels(chance)[0].size(), 5u);
}

TEST_F(ByHand, OpenWithThePlayersLevel)
{
    guest().xp = 0;
    EXPECT_EQ(game.ask("slots/sit?specId=4117")["status"], "FAIL");
    EXPECT_EQ(game.ask("slots/sit?specId=4111")["status"], "OK");
}

// Thousands of random spins: all chips won or lost must be in the answers.
TEST_F(ByHand, BookEverySpinToTheLastChip)
{
    for (int id = 4111; id <= 4120; ++id) {
        SCOPED_TRACE(id);
        const Value& machine = specOf(id);
        for (int at = 0, left = 0; at < 300; ++at) {
            guest().chips = 1e6;
            const double bet = left ? 0 : double(machine["paylines"].size()) * wager;
            const auto played = spin(id, nullptr, left > 0);
            ASSERT_TRUE(played);
            ASSERT_EQ(played->outcomes.size(), answer["outcomes"].size()) << "the client knows each of them";
            ASSERT_EQ(played->spinPayout() + played->bonusPayout(), played->payout);
            ASSERT_EQ(guest().chips, 1e6 - bet + played->payout);
            left = played->freeSpinsRemaining;
        }
    }
}

// The planned first spins of a new guest show the machine's features, with any bet.
TEST(MachinesByHand, ShowANewGuestWhatTheyHave)
{
    TestKernel kernel;
    house::Casino casino(packedShelf(), kernel.time, {.hasTour = true});
    house::Guest& guest = casino.open();
    guest.xp = 1e9;
    const std::string session = casino.admit(guest);
    const auto ask = [&](const std::string& target, const std::string& form) {
        const house::Headers headers
            = {{"Cookie", "JSESSIONID=" + session}, {"Content-Type", "application/x-www-form-urlencoded"}};
        return json::read(casino.answer(house::Request::read("POST", "/vsr/" + target, headers, Bytes(form))).body.text());
    };
    const Value tours = packedShelf().json("tour.json");
    for (int machine = 4111; machine <= 4120; ++machine) {
        SCOPED_TRACE(machine);
        const Value seat = ask("slots/sit?specId=" + std::to_string(machine), "");
        const Value& lines = specOf(machine)["paylines"];
        const std::string bet = "wager=" + seat["defaultLineBet"].toText() + "&lines=", form = bet + json::write(lines);
        int lost = 0, series = 0, games = 0;
        for (size_t stop = 0; stop < tours[std::to_string(machine)].size(); ++stop) {
            guest.chips = 1e6;
            ASSERT_FALSE(ask("slots/dospin", bet + json::write(Value::list({lines[0]})))["spin"].isNone())
                << "who plays one line sees it later";
            guest.slots.freeSpins.clear();
            const Value spin = ask("slots/dospin", form)["spin"];
            ASSERT_FALSE(spin.isNone()) << stop;
            lost += spin["payout"].toNumber() == 0;
            series += spin["freeSpinsAwarded"].toInt32() > 0;
            for (const Value& outcome : spin["outcomes"].items())
                games += outcome.has("bonusResult");
            if (spin["freeSpinsAwarded"].toInt32())
                guest.slots.freeSpins.clear(); // their number is random
        }
        EXPECT_LE(lost, 4);
        EXPECT_EQ(series, 1);
        EXPECT_EQ(games > 0, !SlotBook(specOf(machine)).quirks.game.isNone() || machine == 4120);
    }
}

// Wilds and sleepers can't fill the other cells of a window, so they aren't tried.
TEST(MachinesByHand, BringEverySymbolAloneOnEveryLine)
{
    Random random(1);
    for (int machine : {4111, 4115, 4116, 4117, 4118, 4119, 4120}) {
        const SlotBook book(specOf(machine));
        const house::Stake stake{.lines = book.lines.size(), .lineBet = 5};
        for (int symbol = 0; symbol < int(book.names.size()); ++symbol) {
            for (int count = 3; book.isWildable(symbol) && count <= int(book.lines[0].size()); ++count) {
                const std::string code = std::to_string(count) + "x" + book.names[size_t(symbol)].toText();
                for (size_t line = 0; line < book.lines.size(); ++line) {
                    SCOPED_TRACE(code + " at " + std::to_string(machine) + " on line " + std::to_string(line));
                    const auto wins
                        = judge(book, compose(book, house::Wish::symbols(code, int(line)), stake, random), stake, SpinKind::Bet);
                    ASSERT_EQ(wins.size(), 1u);
                    ASSERT_EQ(wins[0].payout, book.linePay(symbol, count).pay * 5);
                }
            }
        }
    }
}

// Payouts measured by random spins, compared with the design.
TEST(MachinesByHand, PayBackWhatTheyPromise)
{
    struct Case {
        int machine;
        double lines, scatters, freeSpins, bonus, spread;
    };
    const Case cases[] = {{4111, 68.7, 3.9, 25.6, 0, 4.2}, {4112, 86.5, 0, 12.1, 0, 1.1}, {4113, 91.2, 0, 7.4, 0, 1},
        {4114, 61.3, 2.5, 22.4, 12.1, 5.6}, {4115, 77.6, 3.2, 17.5, 0, 12}, {4116, 60.9, 3.3, 15.5, 17.7, 3.1},
        {4117, 55.6, 2, 23.3, 16.5, 5.2}, {4118, 69.6, 5.9, 22.1, 0, 3.3}, {4119, 59.3, 2.7, 22.8, 13.7, 4.4},
        {4120, 58.3, 3.3, 19.3, 16.7, 3.3}};
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.machine);
        constexpr int spins = 400'000;
        Random random(7);
        const house::Returns found = returnsOf(SlotBook(specOf(expected.machine)), spins, random);
        const double chance = 3 * expected.spread * 100 / std::sqrt(spins);
        EXPECT_NEAR(found.lines * 100, expected.lines, chance);
        EXPECT_NEAR(found.scatters * 100, expected.scatters, 0.3);
        EXPECT_NEAR(found.freeSpins * 100, expected.freeSpins, chance);
        EXPECT_NEAR(found.bonus * 100, expected.bonus, chance);
    }
}

TEST_F(ByHand, TellNobodyTheHousesNumbers)
{
    ByteReader slices(
        game.ask("staticdataslice", {{"slices", R"({"specs": {"type": "SlotMachineSpec", "ids": [4120]}})"}}).bytes());
    const Value spec = amf::read(slices)["specs"][0];
    EXPECT_EQ(spec["symbols"].size(), 11u);
    EXPECT_FALSE(spec.has("house"));
}
