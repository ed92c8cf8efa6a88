#include "tideStairs/TideStairs.h"
#include "base/Random.h"
#include "games/MasterControlProgram.h"
#include "machines/HandBuiltMachines.h"
#include "machines/SlotsBetResponse.h"
#include "reels/BaseSymbol.h"
#include "themes/AtTheme.h"
#include "tideStairs/Tiles.h"

using namespace dataModel::bonus;

namespace {

struct AtStairs : AtTheme {
    using AtTheme::AtTheme;
    view::AztecsBonusFlipGameView* board()
    {
        display::Container& layer = get<view::ViewLayerManager>().layer(view::Layer::GAME);
        for (int i = 0; i < layer.numChildren(); ++i) {
            if (auto* tiles = dynamic_cast<view::AztecsBonusFlipGameView*>(layer.childAt(i)))
                return tiles;
        }
        return nullptr;
    }
};

}

TEST(TideStairs, LampsStayAndTheWheelTurns)
{
    for (const auto& [device, screen] : themeScreens) {
        SCOPED_TRACE(device);
        AtStairs game("stairs " + std::string(device), screen);
        game.sitDown(4119);
        game.look("seated");
        game.spinToEnd(R"({"lose": true})");
        game.look("stones");
        game.waitUntilFree();

        game.spinToEnd(R"({"wheel": 25})");
        ASSERT_TRUE(game.waitFor([&] { return game.mediator().bonus().isOpen(); }, 20));
        game.seconds(4);
        game.look("wheel");
        ASSERT_TRUE(game.waitFor([&] { return !game.mediator().bonus().isOpen(); }, 30));
        game.seconds(0.5);
        game.look("wheel pays");
        game.waitUntilFree();
        EXPECT_EQ(game.chips(), game.guest().chips);

        game.spinToEnd(R"({"freeSpins": true}, {"wheel": 25})");
        Scope scope;
        int held = 0; // lamps that were still lit after a free spin
        game.signal("SlotsReelsStopped").add(scope.bind([&] {
            const auto& bars = game.window()->controls();
            EXPECT_NE(bars.isShown(view::SlotsControls::Main), bars.isShown(view::SlotsControls::FreeSpins));
            const auto* state
                = dynamic_cast<const dataModel::slots::VorevClientState*>(game.mediator().answer->machineState.get());
            for (const auto& [row, names] : state->stuckSymbols) {
                for (const auto& [reel, name] : names) {
                    const auto* symbol = game.window()->reelEngine().getVisibleSymbolDisplayObject(reel, row);
                    EXPECT_EQ(symbol && symbol->spec ? symbol->spec->name : "none", name);
                    if (++held == 6)
                        game.look("lamps");
                }
            }
        }));
        game.playFreeSpins();
        EXPECT_GT(held, 0);
    }
}

TEST(TideStairs, TilesLieBehindTheWheel)
{
    for (const auto& [device, screen] : themeScreens) {
        SCOPED_TRACE(device);
        AtStairs game("tiles " + std::string(device), screen);
        game.sitDown(4119);
        game.spinToEnd(R"({"wheel": "GOTO"})");
        ASSERT_TRUE(game.waitFor([&] { return game.board() && game.board()->isLoaded(); }, 40));
        game.seconds(3);
        game.look("board");
        int turned = 0;
        for (; game.board() && turned < 16; ++turned) {
            game.tap(game.board()->getControlFromGroup("tile", turned));
            game.seconds(0.8);
            if (turned == 1)
                game.look("two open");
            if (game.board()->getControlFromGroup("dragon", 0)->alpha() < 1
                || game.board()->getControlFromGroup("eagle", 0)->alpha() < 1)
                break;
        }
        EXPECT_LE(turned, 10);
        game.look("won");
        ASSERT_TRUE(game.waitFor([&] { return !game.board(); }, 5));
        game.seconds(1);
        game.look("paid");
        game.waitUntilFree();
        EXPECT_EQ(game.chips(), game.guest().chips);
    }
}

// The server has already paid when the bonus game starts: if the tiles can't be shown, the player has the same chips and can
// continue.
TEST(TideStairs, GoesOnWithoutTheTiles)
{
    AtStairs game("without tiles");
    game.sitDown(4119);
    game.spinToEnd(R"({"wheel": "GOTO"})");
    game.casino().plan().mishap({.path = "content/*", .times = -1, .status = 404});
    ASSERT_TRUE(game.waitFor([&] { return game.board(); }, 40));
    game.waitUntilFree();
    EXPECT_EQ(game.chips(), game.guest().chips);
    game.casino().plan().clearMishaps();
    game.spinToEnd(R"({"lose": true})");
    game.waitUntilFree();

    game.spinToEnd(R"({"wheel": "GOTO"})");
    ASSERT_TRUE(game.waitFor([&] { return game.board() && game.board()->isLoaded(); }, 40));
    game.seconds(3);
    game.get<model::ZAZSlotsPlayerModel>().buyer = true; // buyers see no ads
    auto& state = game.get<model::IMasterControlProgram>();
    state.setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME); // as if the player had come from the map
    state.executeAction("back");
    ASSERT_TRUE(game.waitFor([&] { return !game.window() && !game.board(); }, 20));
    game.seconds(3);
    EXPECT_EQ(game.chips(), game.guest().chips);
    game.sitDown(4119);
    game.spinToEnd(R"({"lose": true})");
    game.waitUntilFree();
    EXPECT_EQ(game.chips(), game.guest().chips);
}

// Random spins, whose wins must match the server's.
TEST(TideStairs, AddsUpWithTheHouse)
{
    AtStairs game("evening");
    game.guest().chips = 10'000'000;
    game.sitDown(4119);
    game.play(200, [&] {
        if (auto* board = game.board(); board && board->isLoaded())
            game.tap(board->getControlFromGroup("tile", int(game.get<Random>().whole(0, 15))));
    });
}

// The prize that the server has drawn is the first one to be complete, and the only one.
TEST(TideStairs, TheTilesOfThePrizeComeFirst)
{
    Random random(7);
    const auto& matches = mediator::TileDeal::validMatches;
    for (int winner = 0; winner < int(std::size(matches)); ++winner) {
        for (int round = 0; round < 50; ++round) {
            const mediator::TileDeal deal(winner, random);
            ASSERT_EQ(deal.tiles.size(), 16u);
            EXPECT_LT(deal.last, 11u);
            const auto opened = std::span(deal.tiles).first(deal.last + 1);
            for (const auto& match : matches)
                EXPECT_EQ(std::ranges::count(opened, &match) == match.tiles, &match == &matches[winner]) << match.animal;
        }
    }
}

// Wedges 4 and 5 lead to the tiles; the prizes are on the others.
TEST(TideStairs, WheelHasAPlaceForEachPrize)
{
    for (const auto& [at, wedges] :
        {std::pair{0, std::vector{4, 6, 7, 0, 1, 2, 3}}, {2, {2, 3, 4, 6, 7, 0, 1}}, {6, {6, 7, 0, 1, 2, 3, 4}}}) {
        Prizes choices;
        for (int i = 0; i < 7; ++i) {
            auto prize = make<PickGamePrize>();
            prize->type = i == at ? PickGamePrize::GOTO : PickGamePrize::PAYOUT_MULTIPLIER;
            choices.push_back(prize);
        }
        const mediator::WedgePlan plan(choices);
        for (int i = 0; i < 7; ++i)
            EXPECT_EQ(plan.wedgeOf(i), wedges[size_t(i)]) << at;
    }
}
