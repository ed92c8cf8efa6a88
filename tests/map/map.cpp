#include "mediator/MapScroll.h"
#include "popups/Shown.h"
#include "service/GameSpecService.h"
#include "view/Forward.h"
#include "view/LobbyMapSlotsView.h"

namespace {

struct MapScreen : Shown {
    MapScreen()
    {
        view::installMap(*this);
        get<service::GameSpecService>().loadStartupData();
        frames(10);
        get<service::GameSpecService>().loadGameSpecs();
        frames(10);
        view = make<view::LobbyMapSlotsView>("map/lanternCoast.json", 4001);
        get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, view);
        seconds(2);
    }
    double at(const char* layer) { return view->getControl(layer)->x(); }
    void expectInStep()
    {
        const double x = at("mapMidground");
        EXPECT_EQ(at("mapUILayer"), x);
        EXPECT_NEAR(at("mapForeground"), x * 1.5, 1);
        EXPECT_NEAR(at("mapBackground"), x * 0.5, 1);
    }
    double pixels() { return options.screen.width / stage().size().width; } // in a point

    Ref<view::LobbyMapSlotsView> view;
};

}

TEST(Map, FollowsTheFingerAndFlies)
{
    MapScreen game;
    ASSERT_TRUE(game.view->isLoaded());
    game.keepPicture("map-start");
    const double pixels = game.pixels();

    // In the same frame, point by point.
    game.hand.press({900, 300});
    game.hand.move({880, 300});
    EXPECT_NEAR(game.at("mapMidground"), -20 / pixels, 1);
    for (int i = 1; i <= 10; ++i) {
        game.hand.move({880. - 40 * i, 300});
        EXPECT_NEAR(game.at("mapMidground"), -(20 + 40 * i) / pixels, 1);
        game.expectInStep();
    }
    game.hand.release({480, 300});
    const double released = game.at("mapMidground");
    for (int i = 0; i < 60; ++i) {
        game.frames(1);
        game.expectInStep();
    }
    EXPECT_LT(game.at("mapMidground"), released - 300) << "it was thrown";
    game.seconds(2);
    game.keepPicture("map-middle");

    // A touch holds it, and no throw goes past the end.
    for (int i = 0; i < 4; ++i)
        game.hand.drag({1000, 300}, {200, 300}, {.frames = 6});
    game.seconds(3);
    const double end = game.view->getControl("mapMidground")->width() - game.view->getControl("grabRect")->width() + 50;
    EXPECT_NEAR(game.at("mapMidground"), -end, 1);
    game.expectInStep();
    game.keepPicture("map-end");
}
