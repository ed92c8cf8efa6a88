#include "app/Features.h"
#include "bonusGames/BlockBonus.h"
#include "core/Serialization.h"
#include "doors/BonusGames.h"
#include "slots/FlowerBed.h"
#include "support/TestKernel.h"

using namespace dataModel::bonus;

namespace {

Ref<RotatedPiece> piece(const char* type, int turns = 0)
{
    auto made = make<RotatedPiece>();
    made->type = type;
    made->rotationSteps = turns;
    return made;
}

}

TEST(Blocks, PiecesLandOnWhatLiesThere)
{
    BlockBoard board(8, 8);
    board.drop(*piece("box"), 3);
    for (int row : {6, 7})
        EXPECT_TRUE(board.isOccupied(3, row) && board.isOccupied(4, row));
    EXPECT_EQ(board.depthAt(3), 6);
    EXPECT_EQ(board.fallDepth(*piece("JAY"), 0), 8) << "its hook reaches lower than its bar";

    BlockBoard valley(8, 8);
    for (int row = 5; row < 8; ++row) {
        valley.fill(0, row, 1);
        valley.fill(2, row, 1);
    }
    EXPECT_EQ(valley.fallDepth(*piece("TEE", 1), 0), 6);
    valley.drop(*piece("TEE", 1), 0);
    EXPECT_TRUE(valley.isOccupied(1, 5) && valley.isOccupied(0, 4) && valley.isOccupied(2, 4));

    BlockBoard tower(8, 8);
    tower.fill(0, 3, 1);
    EXPECT_FALSE(tower.isFailure(*piece("ELL", 3), 0)) << "just below the edge";
    tower.fill(0, 2, 1);
    EXPECT_TRUE(tower.isFailure(*piece("ELL", 3), 0));
    EXPECT_FALSE(board.isValid(*piece("PIPE"), 5));
    EXPECT_TRUE(board.isValid(*piece("PIPE", 1), 7));

    for (const auto& stranger : {piece("OX"), piece("PIPE", 2), piece("TEE", -1)})
        EXPECT_TRUE(stranger->tileset().empty()) << stranger->type;
}

TEST(Blocks, FullRowsGoAndTheOthersComeDown)
{
    BlockBoard board(8, 8);
    for (int column = 0; column < 8; ++column) {
        board.fill(column, 5, 1);
        board.fill(column, 7, 2);
    }
    board.fill(1, 6, 3);
    board.fill(2, 4, 4);
    EXPECT_EQ(board.findFullRows(), (std::vector{5, 7}));
    board.dropRows(board.findFullRows());
    EXPECT_TRUE(board.isOccupied(1, 7) && board.isOccupied(2, 6));
    EXPECT_EQ(std::ranges::count(board.tiles, 0), 62);
}

// The server calculates the award on its own board: it must agree with the client's.
TEST(Blocks, TheHouseCountsAsThePlayerDoes)
{
    TestKernel kernel;
    features::installMachines(kernel);
    features::installBonusGames(kernel);
    util::Serialization serializer{util::Serialization::Lenient};
    Random random(7);
    double sum = 0;
    constexpr int games = 400;
    for (int game = 0; game < games; ++game) {
        const Value bed = house::drawFlowerBed(100, random);
        const auto slots = serializer.fromObject<data::betable::SlotsOutcome>(Value::map({{"bonusResult", bed}}));
        auto* outcome = dynamic_cast<const BlockOutcome*>(slots->bonusResult.get());
        ASSERT_TRUE(outcome && outcome->isPlayable());
        BlockBoard board(8, 8);
        const auto tally = make<BlockScoreConfig>();
        std::vector<int> columns;
        for (const auto& each : outcome->params->pieces) {
            const int column = int(random.whole(0, 8 - each->width()));
            columns.push_back(column);
            if (board.isFailure(*each, column))
                break;
            board.drop(*each, column);
            ++tally->bonusDroppedPiece;
            tally->bonusAllPieces += tally->bonusDroppedPiece == 10;
            const std::vector<int> rows = board.findFullRows();
            board.dropRows(rows);
            tally->countLines(rows.size());
        }
        EXPECT_EQ(outcome->scoring->points(*tally) * outcome->bet, house::awardOf(bed, columns)) << "game " << game;
        sum += house::carefulAward(bed);
    }
    EXPECT_NEAR(sum / games / 100, 15.1, 0.8) << "total bets for a careful player";
}

TEST(Blocks, AGameThatWaitsIsPlayedFromItsBeginning)
{
    TestKernel kernel;
    features::installMachines(kernel);
    features::installBonusGames(kernel);
    util::Serialization serializer{util::Serialization::Lenient};
    Random random(3);
    const auto& games = kernel.injector.get<view::IBonusGames>();
    const Value bed = house::drawFlowerBed(100, random, Value::list({"PIPE", "JAY3"}));
    Value state = house::bedState(bed);
    const auto saved = serializer.fromObject<dataModel::slots::BlockMachineState>(state);
    const auto outcome = games.unfinished(saved.get());
    ASSERT_TRUE(outcome);
    const auto& blocks = dynamic_cast<const BlockOutcome&>(*outcome->bonusResult);
    EXPECT_TRUE(blocks.isPlayable());
    EXPECT_EQ(blocks.bet, 10);
    EXPECT_EQ(blocks.params->pieces[1]->gapsAt(1), 2);
    state.set("bet", 0);
    EXPECT_FALSE(games.unfinished(serializer.fromObject<dataModel::slots::BlockMachineState>(state).get()));
    EXPECT_FALSE(games.unfinished(serializer.fromObject<dataModel::slots::BlockMachineState>(house::bedState({})).get()));
}
