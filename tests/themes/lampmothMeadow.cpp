#include "themes/AtTheme.h"

// Each lantern grows over four cells before the win shows.
TEST(LampmothMeadow, LanternsGrowAndFlowersBringNights)
{
    for (const auto& [device, screen] : themeScreens) {
        SCOPED_TRACE(device);
        AtTheme game("meadow " + std::string(device), screen);
        game.sitDown(4111);
        game.look("seated");
        game.spinToEnd(R"({"show": "Wild", "times": 2})");
        EXPECT_FALSE(game.mediator().gate().isOpen());
        game.seconds(2.6);
        game.look("a lantern has grown");
        game.seconds(4);
        game.look("both have");
        game.waitUntilFree();
        EXPECT_EQ(game.chips(), game.guest().chips);
        game.spin(R"({"lose": true})");
        game.seconds(0.3);
        game.look("turning");
        game.waitUntilFree();

        game.spinToEnd(R"({"freeSpins": true})");
        game.look("flowers");
        game.playFreeSpins();
    }
}
