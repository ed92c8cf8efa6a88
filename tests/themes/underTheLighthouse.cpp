#include "underTheLighthouse/UnderTheLighthouse.h"
#include "base/Random.h"
#include "themes/AtTheme.h"

using namespace dataModel::spec;

namespace {

Ref<DungeonTile> tile(std::vector<std::vector<int32_t>> squares)
{
    auto made = make<DungeonTile>();
    made->setSquares(std::move(squares));
    return made;
}

}

TEST(DungeonMap, TurnsItsRoomsAndFillsThem)
{
    const auto machine = make<DungeonSlotMachineSpec>();
    DungeonSlotMachineSpec& cellars = *machine;
    for (const char* name : {"Lock", "Coin"}) {
        auto symbol = make<Symbol>();
        symbol->name = name;
        cellars.symbols.push_back(symbol);
    }
    DungeonMapTile room(*tile({{0, 1, 0}, {0, 0, 0}, {0, 0, 0}}), cellars);
    const int walls[][2] = {{0, 1}, {1, 2}, {2, 1}, {1, 0}}; // after each quarter turn
    for (const auto& [x, y] : walls) {
        EXPECT_EQ(room.getSquare(x, y), DungeonMapTile::WALL) << room.rotation;
        room.rotate();
    }
    EXPECT_EQ(room.rotation, 0);
    EXPECT_EQ(room.getSquare(3, 1), DungeonMapTile::WALL) << "beyond the right edge comes the left one";
    EXPECT_EQ(room.getSquare(-1, 1), DungeonMapTile::FLOOR);

    Random random(7);
    cellars.itemFrequency = 1;
    room.addRandomItems(cellars.symbols, random);
    EXPECT_EQ(room.items.size(), 8u);
    EXPECT_TRUE(std::ranges::all_of(room.items, [](const DungeonItem& item) { return item.symbolName == "Coin"; }));

    cellars.lockFrequency = 1;
    DungeonMapTile gap(*tile({{1, 0, 1}, {1, 1, 1}, {1, 0, 1}}), cellars),
        niche(*tile({{1, 0, 1}, {0, 1, 1}, {1, 0, 1}}), cellars);
    gap.addRandomLocks(random);
    ASSERT_EQ(gap.items.size(), 1u);
    EXPECT_EQ(gap.items[0].symbolName, "Lock");
    niche.addRandomLocks(random);
    EXPECT_TRUE(niche.items.empty());
    niche.addRandomItems({cellars.symbols[0]}, random);
    EXPECT_TRUE(niche.items.empty()) << "nothing but locks";

    DungeonMap map;
    EXPECT_EQ(map.getSquare(0, 0), DungeonMapTile::WALL);
    cellars.tiles = {tile({{0, 0}, {0, 0}})};
    cellars.setWindowWidth(5);
    cellars.windowHeight = 3;
    map.buildMap(cellars, random);
    EXPECT_EQ(map.width(), 10);
    EXPECT_EQ(map.height(), 6);
    EXPECT_EQ(map.getSquare(9, 5), DungeonMapTile::FLOOR);
    EXPECT_EQ(map.getSquare(10, 5), DungeonMapTile::WALL);
}

// The player can stroll on without end and without paying.
TEST(UnderTheLighthouse, LeadsIntoOtherCellars)
{
    for (const auto& [device, screen] : themeScreens) {
        SCOPED_TRACE(device);
        AtTheme game("cellars " + std::string(device), screen);
        game.sitDown(4121);
        game.look("seated");
        const double chips = game.chips();
        auto rooms = [&] {
            int count = 0;
            for (int reel = 0; reel < 5; ++reel) {
                for (int row = 0; row < 3; ++row)
                    count += game.window()->reelEngine().getVisibleSymbolDisplayObject(reel, row) != nullptr;
            }
            return count;
        };
        EXPECT_EQ(rooms(), 15);
        for (int i = 0; i < 4; ++i) {
            const bool isHurried = i % 2;
            game.spins().mainAction();
            EXPECT_FALSE(game.spins().areReelsAtRest());
            game.seconds(0.25);
            game.look("falling " + std::to_string(i));
            if (isHurried)
                game.spins().mainAction();
            ASSERT_TRUE(game.waitFor(
                [&] { return game.spins().areReelsAtRest() && game.mediator().gate().isOpen(); }, isHurried ? 0.5 : 5));
            EXPECT_EQ(rooms(), 15);
        }
        game.seconds(2);
        game.look("further");
        EXPECT_EQ(game.chips(), chips);
        EXPECT_EQ(game.guest().chips, chips);
    }
}
