#include "app/Features.h"
#include "bonusGames/SlotsTemplateMultilevelPickBonusGameView.h"
#include "core/Serialization.h"
#include "data/Json.h"
#include "support/TestKernel.h"

using namespace dataModel;

// The server's amounts are multiples of the bet; the client's are chips.
TEST(PickBonus, AnswersBecomeStagesOfChips)
{
    TestKernel kernel;
    features::installMachines(kernel);
    util::Serialization serializer{util::Serialization::Lenient};
    const auto answer = serializer.fromObject<data::betable::SlotsOutcome>(json::read(R"({"bonusResult": {
        "_type": "server.PickBonusGameOutcome", "bet": 100, "stages": [
            {"picks": [{"type": "PAYOUT_MULTIPLIER", "amount": 3}, {"type": "GOTO", "amount": 1}, {"type": "PICKS", "amount": 2}],
             "choices": [{"type": "PAYOUT_MULTIPLIER", "amount": 3}, {"type": "PICKS", "amount": 2},
                         {"type": "BONUS_MULTIPLIER", "amount": 2}, {"type": "PICKS", "amount": 3}]},
            {"initialPicks": 1, "picks": [{"type": "BONUS_MULTIPLIER", "amount": 2}, {"type": "BUST"},
                {"type": "PICKS_REMAIN_MULTIPLIER", "amount2": 10, "amount": 2}]}]}})"));
    const auto rules = serializer.fromObject<slots::PickBonusGame>(json::read(R"({"bonusGameClass": "First", "maxPicks": 1,
        "minPicks": 4, "stages": [{"payoutPrizes": {"9": {"type": "GOTO"}, "5": {"type": "GOTO"}}}]})"));
    serializer.copyFields(json::read(R"({"bonusGameClass": null})"), *rules);
    serializer.copyFields(json::read(R"({"bonusGameClass": "Second"})"), *rules);
    EXPECT_EQ(rules->bonusGameClass(), "First");
    EXPECT_EQ(rules->picks(), 4);

    const auto* outcome = dynamic_cast<const bonus::PickBonusGameOutcome*>(answer->bonusResult.get());
    ASSERT_TRUE(outcome);
    const auto stages = bonus::playableStages(*outcome, *rules);
    ASSERT_EQ(stages.size(), 2u);
    ASSERT_EQ(stages[0].picks.size(), 2u) << "the way on is no prize";
    EXPECT_EQ(stages[0].picks[0]->amount(), 300);
    EXPECT_EQ(stages[0].picks[0]->origAmount(), 3);
    EXPECT_EQ(stages[0].total, 302);
    EXPECT_EQ(stages[0].neededToAdvance, 500);
    EXPECT_EQ(stages[0].picksAtStart(), 2);
    ASSERT_EQ(stages[0].unpicked().size(), 2u);
    EXPECT_EQ(stages[0].unpicked()[0]->amount(), 2);
    EXPECT_EQ(stages[0].unpicked()[1]->amount(), 300);
    EXPECT_EQ(stages[1].picks[2]->amount(), 2 * (10 - 6) * 100);
    EXPECT_EQ(stages[1].total, 802) << "a loss counts nothing";
    EXPECT_EQ(stages[1].neededToAdvance, 0);
    EXPECT_EQ(stages[1].picksAtStart(), 1);
    EXPECT_EQ(outcome->stages[0]->picks[0]->amount(), 3) << "the answer stays as it is";
}
