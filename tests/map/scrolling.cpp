#include "MapScreen.h"

namespace {

void expectInStep(MapScreen& game)
{
    const double x = game.at("mapMidground");
    EXPECT_EQ(game.at("mapUILayer"), x);
    EXPECT_NEAR(game.at("mapForeground"), x * 1.5, 1);
    EXPECT_NEAR(game.at("mapBackground"), x * 0.5, 1);
}

}

TEST(Map, FollowsTheFingerAndFlies)
{
    MapScreen game;
    game.enter();
    ASSERT_TRUE(game.map->isLoaded());
    game.keepPicture("map-start");
    const double pixels = game.pixels();

    // In the same frame, point by point.
    game.hand.press({900, 300});
    game.hand.move({880, 300});
    EXPECT_NEAR(game.at("mapMidground"), -20 / pixels, 1);
    for (int i = 1; i <= 10; ++i) {
        game.hand.move({880. - 40 * i, 300});
        EXPECT_NEAR(game.at("mapMidground"), -(20 + 40 * i) / pixels, 1);
        expectInStep(game);
    }
    game.hand.release({480, 300});
    const double released = game.at("mapMidground");
    for (int i = 0; i < 60; ++i) {
        game.frames(1);
        expectInStep(game);
    }
    EXPECT_LT(game.at("mapMidground"), released - 300) << "it was thrown";
    game.seconds(2);
    game.keepPicture("map-middle");

    // A touch holds it, and no throw goes past the end.
    for (int i = 0; i < 4; ++i)
        game.hand.drag({1000, 300}, {200, 300}, {.frames = 6});
    game.seconds(3);
    const double end = game.map->getControl("mapMidground")->width() - game.map->getControl("grabRect")->width() + 50;
    EXPECT_NEAR(game.at("mapMidground"), -end, 1);
    expectInStep(game);
    game.keepPicture("map-end");
}
