#include "themes/AtTheme.h"

// What each machine of the family has for itself shows, and costs nobody a chip.
TEST(Family, PlaysEachOfItsMachines)
{
    struct Machine {
        int id;
        const char *name, *special;
    };
    for (const Machine& machine : {Machine{4115, "brass", R"({"symbols": "3xAnchor3"})"},
             Machine{4116, "bun boat", R"({"symbols": "9xFish"})"}, Machine{4117, "sleepwalkers", R"({"special": true})"},
             Machine{4114, "pictures", R"({"special": true})"}}) {
        SCOPED_TRACE(machine.name);
        AtTheme game(machine.name, themeScreens[machine.id % 2].second);
        game.sitDown(machine.id);
        game.look("seated");
        game.spinToEnd(machine.special);
        game.seconds(2.5);
        game.look("special");
        game.seconds(3);
        game.look("special 2");
        game.waitUntilFree();
        EXPECT_EQ(game.chips(), game.guest().chips);

        game.spinToEnd(R"({"freeSpins": true})");
        if (machine.id == 4114) {
            ASSERT_TRUE(game.waitFor([&] { return game.mediator().freeSpins().awaitsStart(); }, 40));
            game.seconds(1);
            game.look("choice");
        }
        game.playFreeSpins();
    }
}
