#include "popups/GenericToaster.h"
#include "themes/AtTheme.h"

// Each lantern covers four cells before the win is shown.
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

// A press while lanterns grow lets all of them grow at once; it doesn't start a spin.
TEST(LampmothMeadow, LanternsHurry)
{
    AtTheme game("meadow hurried");
    game.sitDown(4111);
    const auto untilSettled = [&](bool hurries) {
        game.spinToEnd(R"({"show": "Wild", "times": 2})");
        const double begin = game.now();
        game.seconds(0.3);
        if (hurries)
            game.spins().mainAction();
        game.waitFor([&] { return game.chips() == game.guest().chips; }, 20);
        const double seconds = game.now() - begin;
        EXPECT_TRUE(game.spins().areReelsAtRest());
        game.waitUntilFree();
        return seconds;
    };
    EXPECT_GT(untilSettled(false), 4);
    EXPECT_LT(untilSettled(true), 2.5);
}

TEST(LampmothMeadow, SixtySpinsMakeThirsty)
{
    AtTheme game("thirsty");
    game.sitDown(4111);
    game.get<model::ZAZSlotsPlayerModel>().slotsSpinCount = 58;
    const auto isDrinkOffered = [&] {
        auto* toasters = game.find<view::GenericToasterView>(view::Layer::POPUP);
        return toasters && toasters->getLayoutGroup("toasterGroupBottom")->numChildren() > 0;
    };
    for (const bool isDue : {false, true}) {
        game.spinToEnd(R"({"lose": true})");
        game.waitUntilFree();
        EXPECT_EQ(game.waitFor(isDrinkOffered, 5), isDue);
    }
    game.seconds(1);
    game.look("offer");
}
