#include "app/Features.h"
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
        serializer.defaultPackages = {"dataModel", "dataModel.spec", "dataModel.slots"};
        game.ask("user/login", {{"kesId", "1001"}});
        guest().xp = 1e9;
        guest().chips = 1e6;
    }
    // The answer as the client has it, with all lines and 100 chips.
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
        answer = game.ask("slots/dospin", std::move(form))["spin"];
        return serializer.fromObject<SlotsBetResponse>(answer);
    }
    house::Guest& guest() { return *game.casino().guest("1001"); }

    TestGame game;
    util::Serialization serializer{util::Serialization::Strict};
    Value answer;
    int wager = 100;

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

TEST_F(ByHand, TellNobodyTheHousesNumbers)
{
    ByteReader slices(game.ask("staticdataslice", {{"slices", R"({"specs": {"type": "SlotMachineSpec", "ids": [4120]}})"}}).bytes());
    const Value spec = amf::read(slices)["specs"][0];
    EXPECT_EQ(spec["symbols"].size(), 11u);
    EXPECT_FALSE(spec.has("house"));
}
