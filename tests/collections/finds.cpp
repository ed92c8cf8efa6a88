#include "doors/Celebrations.h"
#include "doors/Collections.h"
#include "doors/Slots.h"
#include "records/CollectionSpecs.h"
#include "store/Shop.h"
#include "ui/controls/ZAZTiledList.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"

namespace {

struct Finds : Shop {
    bool waitForState(const char* name, double seconds = 20)
    {
        return waitFor([&] { return state() == name; }, seconds);
    }
    void spin(const char* symbols, int collectible = 0)
    {
        Value wish = Value::map({{"symbols", symbols}});
        if (collectible)
            wish.set("collectible", collectible);
        casino().plan().read(Value::map({{"spins", Value::list({wish})}}));
        machine()->getButton("spinButton")->dispatch(display::EventType::Triggered);
    }
    bool isFindShown()
    {
        const display::Container& layer = get<view::ViewLayerManager>().layer(view::Layer::POPUP);
        for (int at = 0; at < layer.numChildren(); ++at) {
            if (auto* view = dynamic_cast<view::BaseView*>(layer.childAt(at)); view && view->getControl("collectedIcon", true))
                return true;
        }
        return false;
    }
};

}

// A winning spin also finds the last piece. The order on the screen: the win, the piece, the story of the collection, and its
// reward.
TEST(Collections, AreCompletedAtTheMachine)
{
    Finds game;
    auto& player = game.player();
    auto& guest = *game.casino().guest(player.playerId);
    for (int id = 410101; id < 410112; ++id) {
        guest.add("CollectibleSpec", id);
        player.inventory.addSpec("CollectibleSpec", id);
    }
    auto* map = game.screen<view::LobbyMapSlotsView>();
    ASSERT_TRUE(map);
    dynamic_cast<kit::Button&>(*map->getControlFromGroup("mapButton", 0)).dispatch(display::EventType::Triggered);
    ASSERT_TRUE(game.waitForState("idle", 60));
    game.machine()->getButton("collectionsTouch")->dispatch(display::EventType::Triggered);
    game.seconds(1);
    game.keepPicture("collection-0-tray");
    game.hand.tap({640, 360}); // the tray leads to the album
    auto* album = game.waitForDialog("CollectionDialogView");
    ASSERT_TRUE(album);
    game.tap(album->getButton("closeButton"));
    game.seconds(0.5);

    game.spin("3xShip", 410112);
    ASSERT_TRUE(game.waitFor([&] { return player.inventory.has<dataModel::spec::CollectibleSpec>(410112); }, 10));
    EXPECT_TRUE(game.waitForState("show_paylines", 1));
    game.seconds(2);
    EXPECT_FALSE(game.isFindShown()) << "it would cover the win";
    ASSERT_TRUE(game.waitFor([&] { return game.isFindShown(); }, 5));
    game.seconds(1);
    game.keepPicture("collection-1-found");

    auto& popups = game.get<view::PopupManager>();
    EXPECT_FALSE(popups.find("CollectionCompleteDialogView")) << "first the last piece, then all of them";
    ASSERT_TRUE(game.waitFor([&] { return popups.find("CollectionCompleteDialogView"); }, 20));
    game.seconds(2);
    game.keepPicture("collection-2-complete");
    auto* found = popups.find("CollectionCompleteDialogView")->getTiledRowsList("collectibles");
    auto* row = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(found->rowFor(0));
    ASSERT_TRUE(row);
    EXPECT_EQ(row->getControl("icon")->alpha(), 1) << "what is found is bright";
    popups.find("CollectionCompleteDialogView")->getButton("okButton")->dispatch(display::EventType::Triggered);
    game.seconds(1);
    EXPECT_EQ(player.chips, guest.chips) << "the collection has paid";
    EXPECT_GT(player.chips, 40'000);
}

// A great win comes first, alone on the screen, and then what was found.
TEST(Collections, WaitBehindAGreatWin)
{
    Finds game;
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101); // Harbour Lights
    ASSERT_TRUE(game.waitForState("idle", 60));
    game.spin("5xWhale", 410108);
    ASSERT_TRUE(game.waitForState("big_win"));
    game.seconds(3);
    game.keepPicture("great-win-0");
    EXPECT_FALSE(game.isFindShown());
    Hand(game.get<device::Input>(), [&game] { game.frames(1); }).tap({640, 560});
    ASSERT_TRUE(game.waitFor([&] { return game.isFindShown(); }, 20));
    EXPECT_NE(game.state(), "big_win");
    game.seconds(1.5);
    game.keepPicture("great-win-1");
    EXPECT_TRUE(game.waitFor([&] { return !game.isFindShown(); }, 5));
}

// A mission that is due comes before the next spin, not between a find and what its spin has won.
TEST(Collections, HoldUpNoSpin)
{
    Finds game;
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101); // Harbour Lights
    ASSERT_TRUE(game.waitForState("idle", 60));
    game.spin("3xRope", 410101);
    game.seconds(1);
    Scope scope;
    bool isTold = false;
    game.get<view::ICelebrations>().ask(view::ICelebrations::Mission, scope.bind([&](const view::Stage&) { isTold = true; }));
    EXPECT_TRUE(game.waitForState("show_paylines")) << game.state();
    EXPECT_FALSE(isTold);
    EXPECT_TRUE(game.waitFor([&] { return isTold; }, 20));
}

// Some collections have a story in chapters. While the reels turn, the machine shows the piece that the spin will find.
TEST(Collections, TellTheirStory)
{
    Finds game;
    game.openHarbours();
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4103); // Aurora Express
    ASSERT_TRUE(game.waitForState("idle", 60));
    game.spin("3xHare", 410305);
    ASSERT_TRUE(game.waitForState("show_collection_story")) << game.state();
    game.seconds(2);
    game.keepPicture("story-1");
    EXPECT_EQ(game.state(), "show_collection_story");
    EXPECT_TRUE(game.waitForState("show_paylines", 10)) << "the win follows";

    auto& guest = *game.casino().guest(game.player().playerId);
    guest.slots.coming[4103] = 410307;
    game.spin("3xHare");
    ASSERT_TRUE(game.waitForState("show_paylines"));
    game.machine()->getButton("spinButton")->dispatch(display::EventType::Triggered); // a random spin
    game.seconds(1.2);
    game.keepPicture("story-2-foreseen");
    ASSERT_TRUE(game.waitForState("show_collection_story")) << game.state();
    EXPECT_TRUE(game.player().inventory.has<dataModel::spec::CollectibleSpec>(410307));
    game.seconds(2);
    game.keepPicture("story-3");
}

TEST(Collections, StayAtTheirMachine)
{
    Finds game;
    auto* map = game.screen<view::LobbyMapSlotsView>();
    ASSERT_TRUE(map);
    dynamic_cast<kit::Button&>(*map->getControlFromGroup("mapButton", 0)).dispatch(display::EventType::Triggered);
    ASSERT_TRUE(game.waitForState("idle", 60));
    game.signal("LeaveTableCommandSignal").dispatch();
    game.machine()->getButton("collectionsTouch")->dispatch(display::EventType::Triggered);
    ASSERT_TRUE(game.isFindShown()) << "the tray is open";
    game.seconds(10);
    EXPECT_FALSE(game.machine());
    EXPECT_FALSE(game.isFindShown()) << "it would cover the map";
}
