#include "app/Features.h"
#include "bonusGames/WaveStageOutcome.h"
#include "core/Serialization.h"
#include "data/Amf.h"
#include "data/Json.h"
#include "machines/HandBuiltMachines.h"
#include "machines/PickBonus.h"
#include "machines/SlotMachineSpec.h"
#include "machines/SlotsBetResponse.h"
#include "slots/Returns.h"
#include "slots/Wish.h"
#include "support/game/TestGame.h"

// The machines that are built by hand, from their files to what the client reads of their answers.
using data::betable::SlotsBetResponse;
using house::SlotBook;
using house::SpinKind;

namespace {

const Value& specOf(int machine)
{
    return packedShelf().spec("SlotMachineSpec", machine);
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
    // The answer as the client has it, with all lines.
    Ref<SlotsBetResponse> spin(int machine, const char* wish = nullptr, bool isFree = false)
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
        return serializer.fromObject<SlotsBetResponse>(answer);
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

// Five lanterns side by side would be one too many: each covers four cells, from the row where it hangs towards the middle.
TEST_F(ByHand, LanternsGrowWhereOnlyTheHouseSeesIt)
{
    const auto grown = spin(4111, R"({"window": [
        ["Ace", "Wild", "Ten", "Jack", "Nine"], ["Ace", "Jack", "Nine", "Ace", "Ten"],
        ["King", "Queen", "Ten", "Nine", "Jack"], ["Queen", "Jack", "Nine", "Ten", "King"]]})");
    EXPECT_EQ(grown->window[0][2], "Ten") << "the client grows it";
    const auto& line = *grown->outcomes[0]; // 1 1 1 1 1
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

// Each course of a bonus game, and that the parts which the player sees make up what he gets.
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

TEST_F(ByHand, OpenWithThePlayersLevel)
{
    guest().xp = 0;
    EXPECT_EQ(game.ask("slots/sit?specId=4117")["status"], "FAIL");
    EXPECT_EQ(game.ask("slots/sit?specId=4111")["status"], "OK");
}

// A long walk through all of them: every chip has its place in an answer.
TEST_F(ByHand, BookEverySpinToTheLastChip)
{
    for (const Value& machine : packedShelf().specs("SlotMachineSpec")) {
        if (machine.has("mainClass"))
            continue;
        const int id = machine["id"].toInt32();
        SCOPED_TRACE(id);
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

// As the machines promise, within what chance does to them.
TEST(MachinesByHand, PayBackWhatTheyPromise)
{
    struct Case {
        int machine;
        double lines, scatters, freeSpins, bonus, spread;
    };
    const Case cases[] = {{4111, 68.7, 3.9, 25.6, 0, 4.2}, {4114, 61.3, 2.5, 22.4, 12.1, 5.6}, {4115, 77.6, 3.2, 17.5, 0, 12},
        {4116, 60.9, 3.3, 15.5, 17.7, 3.1}, {4117, 55.6, 2, 23.3, 16.5, 5.2}, {4120, 58.3, 3.3, 19.3, 16.7, 3.3}};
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
