#include "MapScreen.h"
#include "map/MapScroll.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/GameSpecs.h"
#include "server/StartupData.h"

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

    // The map moves in the same frame, by as many points as the finger.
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

    // A touch stops the map, and a throw stops at its end.
    for (int i = 0; i < 4; ++i)
        game.hand.drag({1000, 300}, {200, 300}, {.frames = 6});
    game.seconds(3);
    const double end = game.map->getControl("mapMidground")->width() - game.map->getControl("grabRect")->width() + 50;
    EXPECT_NEAR(game.at("mapMidground"), -end, 1);
    expectInStep(game);
    game.keepPicture("map-end");

    game.hand.drag({200, 300}, {1000, 300}, {.frames = 0});
    EXPECT_GT(game.at("mapMidground"), -end + 400) << "a swipe that ends in the next frame moves it too";

    const auto scroll = make<mediator::MapScroll>(game.map->layout());
    scroll->set({});
    scroll->scrollMapTo(700, 0.01);
    EXPECT_EQ(game.at("mapMidground"), -700) << "no picture shows the place before it";
    expectInStep(game);
}

TEST(Map, HeldButtonsAndKeysGoToTheEnds)
{
    MapScreen game;
    game.enter();
    const double end = game.map->getControl("mapMidground")->width() - game.map->getControl("grabRect")->width() + 50;
    const Point right = game.map->getControl("scrollButtonRight")->toStage({30, 30}) * game.pixels();
    game.hand.press(right);
    game.seconds(1);
    EXPECT_NEAR(game.at("mapMidground"), -600, 15) << "60 points a second for each of ten units";
    expectInStep(game);
    game.hand.release(right);
    const double stopped = game.at("mapMidground");
    game.seconds(1);
    EXPECT_EQ(game.at("mapMidground"), stopped);

    const double halfWindow = game.map->getControl("grabRect")->width() / 2;
    game.hand.tap(right);
    game.seconds(1);
    EXPECT_NEAR(game.at("mapMidground"), stopped - halfWindow, 1) << "a tap leads half a window further";
    expectInStep(game);

    game.hand.press(right);
    game.seconds(5);
    EXPECT_NEAR(game.at("mapMidground"), -end, 1);
    expectInStep(game);
    game.hand.release(right);
    EXPECT_FALSE(game.map->getControlFromGroup("castle", 0)->visible()) << "it is far away";
    EXPECT_TRUE(game.map->getControlFromGroup("castle", 16)->visible());
}

TEST(Map, RemembersHowFarThePlayerHasCome)
{
    MapScreen game;
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    auto collect = [&](int machine, int from, int to) {
        for (int i = from; i <= to; ++i)
            player.inventory.addSpec("CollectibleSpec", machine * 100 + i);
    };
    auto light = [&](int checkpoint) {
        return game.map->getFromGroup<display::Container>("castle", checkpoint + 1)->childByName("flame")->alpha();
    };
    collect(4101, 1, 4);
    game.enter();
    EXPECT_EQ(player.lastVSRProgress, 1);
    EXPECT_TRUE(game.map->getControlFromGroup("URHere", 1)->visible());
    EXPECT_EQ(light(0), 1);
    EXPECT_EQ(light(1), 0);

    collect(4101, 5, 9);
    game.map->removeFromParent(true);
    game.enter();
    EXPECT_EQ(light(0), 1);
    EXPECT_LT(light(2), 1) << "the new ones come alight one after the other";
    game.seconds(3);
    EXPECT_EQ(light(1), 1);
    EXPECT_EQ(light(2), 1);
    EXPECT_EQ(player.lastVSRProgress, 3);
    game.keepPicture("map-progress");
}

TEST(Map, ExchangesTorchesThatNobodyNeeds)
{
    MapScreen game;
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    const auto torches = [&] { return player.inventory.count("MapTicketSpec", 1); };
    player.settings = make<dataModel::PlayerSettingsData>();
    player.sawHelp("SlotsMap");
    player.sawHelp("SlotsMapTorch");
    player.inventory.addSpec("CompleteCollectionSpec", 4101);
    player.inventory.addSpec("MapTicketSpec", 1, 2);
    game.enter();
    EXPECT_TRUE(game.map->getControlFromGroup("URHere", 3)->visible());

    player.inventory.addSpec("MapTicketSpec", 1, 2); // the next harbour lacked one
    game.get<BaseSignal>("MapTicketNextStageSignal").dispatch();
    EXPECT_EQ(torches(), 3);
    EXPECT_TRUE(game.map->getControlFromGroup("URHere", 4)->visible());

    game.get<model::GameSpecs>().setStartupData(make<dataModel::StartupData>());
    game.get<BaseSignal>("MapTicketNextStageSignal").dispatch();
    EXPECT_EQ(torches(), 3) << "nobody knows what the next harbour needs";
}

TEST(Map, LeavesTheKeysAndTapsToOthers)
{
    MapScreen game;
    game.enter();
    game.tap(game.hud->getControl("playerBtn"));
    game.seconds(1);
    auto holdRightArrow = [&] {
        game.get<device::Input>().press({.isDown = true, .code = device::Key::Right});
        game.seconds(0.5);
        game.get<device::Input>().press({.isDown = false, .code = device::Key::Right});
        return game.at("mapMidground");
    };
    EXPECT_EQ(holdRightArrow(), 0) << "the player may be typing a name";
    game.hand.tap({300, 400});
    game.seconds(0.5);
    EXPECT_LT(holdRightArrow(), -200);

    game.hand.drag({700, 300}, {300, 300});
    game.seconds(2);
    EXPECT_LT(game.at("mapMidground"), 0);
    game.tap(game.map->getControl("inviteButton"));
    game.seconds(1);
    EXPECT_TRUE(game.popups->isOpen("FacebookRequiredDialogView")) << "the drag is over";
    game.keepPicture("map-invite");
}
