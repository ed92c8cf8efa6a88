#include "blackjack/TableActions.h"
#include "core/Serialization.h"
#include "data/Json.h"
#include "games/Chips.h"
#include "records/TableSpec.h"
#include "support/TestKernel.h"
#include <gtest/gtest.h>

namespace features {
void installBlackjack(Kernel&);
void installGames(Kernel&);
}

using namespace dataModel;

TEST(HandData, ChoosesAmongTheTotalsOfTheServer)
{
    struct Case {
        std::vector<int32_t> values;
        int32_t best;
        bool isBusted, has21;
    };
    for (const Case& each : {Case{{7, 17}, 17, false, false}, Case{{12, 22}, 12, false, false}, Case{{22}, 22, true, false},
             Case{{11, 21}, 21, false, true}, Case{{24, 34}, 24, true, false}, Case{{}, 0, false, false}}) {
        auto hand = make<HandData>();
        hand->handValues = each.values;
        EXPECT_EQ(hand->getBestValue(), each.best);
        EXPECT_EQ(hand->isBusted(), each.isBusted);
        EXPECT_EQ(hand->has21(), each.has21);
    }
}

TEST(Chips, AreChangedForLargerOnes)
{
    constexpr double values[] = {0.5, 1, 5, 25};
    const std::vector<games::ChipsOf> many{{0.5, 3}, {1, 7}, {5, 3}};
    std::string few;
    for (const games::ChipsOf& kind : games::consolidateStack(many, values))
        few += std::to_string(kind.count) + "x" + numberText(kind.value) + " ";
    EXPECT_EQ(few, "4x5 3x1 ") << "half a chip is lost";
}

TEST(SeatData, SplitsOnlyTwoCards)
{
    auto seat = make<SeatData>();
    seat->getHand(0)->cards = {"8s", "8d", "3c"};
    seat->splitHand(0, 1, "8d");
    EXPECT_EQ(seat->getHand(0)->cards.size(), 3u);

    seat->clear();
    seat->getHand(0)->cards = {"8s", "8s"}; // possible with several decks
    seat->splitHand(0, 2, seat->getHand(0)->getCard(1));
    EXPECT_EQ(seat->getHand(0)->cards, std::vector<std::string>{"8s"});
    ASSERT_TRUE(seat->getHand(2));
    EXPECT_EQ(seat->getHand(2)->cards, std::vector<std::string>{"8s"});
    EXPECT_TRUE(seat->getHand(0)->hasSplit && seat->getHand(2)->hasSplit);
    EXPECT_FALSE(seat->getHand(1));
    EXPECT_FALSE(seat->getHand(7));
}

TEST(TableData, KnowsTheActionsByTheServersClassNames)
{
    TestKernel kernel;
    features::installGames(kernel);
    features::installBlackjack(kernel);
    const auto table
        = util::Serialization(util::Serialization::Lenient).fromObject<TableData>(json::read(R"({"id": 7001, "actions": [
        {"type": "com.house.table.Events$BetAction", "revision": 3, "round": 6, "seat": 3, "hand": 0, "chips": 900, "betAmount": 100},
        {"type": "SurpriseAction"},
        {"type": "StandAction", "seat": 3, "forced": true},
        {"type": "StandAction", "seat": 3},
        {"revision": 9}], "seats": [{"seatNumber": 3, "player": {"userId": "12"}, "hands": [{"cards": ["As"]}]}]})"));
    ASSERT_EQ(table->actions.size(), 4u);
    EXPECT_EQ(table->actions[0]->text(), "BetAction(3.0 $900 $100)");
    EXPECT_EQ(table->actions[1]->action(), "Forced StandAction");
    EXPECT_EQ(table->actions[2]->action(), "StandAction");
    EXPECT_EQ(table->actions[3]->action(), "ActionData r9 ");
    ASSERT_TRUE(table->getSeatFromPlayerId("12"));
    EXPECT_FALSE(table->seats[0]->hands[0]->hasBet());
    EXPECT_FALSE(table->getSeatFromPlayerId("13"));
}

TEST(TableSpec, KeepsTheNameOfItsThemeBesideTheThemeItself)
{
    auto spec = make<dataModel::spec::TableSpec>();
    spec->setTheme("The Lamp Room");
    EXPECT_EQ(spec->theme(), "TheLampRoom");
    EXPECT_EQ(spec->themeName(), "The Lamp Room");
}
