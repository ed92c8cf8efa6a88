#include "collections/CollectibleButton.h"
#include "collections/CollectionStoryView.h"
#include "doors/Accounts.h"
#include "doors/Celebrations.h"
#include "doors/Collections.h"
#include "doors/Slots.h"
#include "games/IMasterControlProgram.h"
#include "records/CollectionSpecs.h"
#include "records/IGameSpecs.h"
#include "sounds/SoundManager.h"
#include "store/Shop.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZTiledList.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "viewLayout/ILayoutDataModel.h"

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
    auto* map = game.find<view::LobbyMapSlotsView>();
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
    game.spin("1xShip");
    game.seconds(1);
    EXPECT_LT(player.chips, 40'000) << "the reward comes with the congratulations";
    game.get<service::IPlayerService>().checkPlayerEvents(); // its answer has no balance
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

    popups.open<view::MakeCollectionsView>("CollectionDialogView", {.queueable = false}, 4101);
    album = game.waitForDialog("CollectionDialogView");
    ASSERT_TRUE(album);
    game.seconds(1);
    game.tap(album->getButton("restartButton"));
    game.tap(album->getButton("closeButton"));
    EXPECT_EQ(game.machine()->getContextValue("collectionProgress"), "0 / 12") << "the collection begins anew";
}

// The machine's tune doesn't play below that of a complete collection. On the map, the next spin brings it back.
TEST(Collections, HaveMusicOfTheirOwn)
{
    for (const auto& [machine, theme] : {std::pair{4101, "HarbourLights"}, {4112, "21Rirada"}}) {
        Finds game;
        game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(machine);
        const auto isHeard = [&, theme = theme] {
            const auto* screen = game.find<view::BaseView>();
            const auto& sounds = screen ? screen->localSoundManager() : nullptr;
            const auto* tune
                = sounds ? sounds->getTrackBySoundId(std::string("sounds/SlotThemes/") + theme + "/themeMusic0.mp3") : nullptr;
            return tune && tune->volume() > 0;
        };
        ASSERT_TRUE(game.waitFor(isHeard, 60)) << theme;
        game.popups().open<view::MakeCollectionView>("CollectionCompleteDialogView", {.queueable = false}, 4101, "");
        game.seconds(1.5);
        EXPECT_FALSE(isHeard()) << theme;
        game.tap(game.dialog("CollectionCompleteDialogView")->getButton("okButton"));
        game.seconds(1.5);
        EXPECT_EQ(isHeard(), machine != 4101) << theme;
    }
}

// Whoever leaves while the reels still turn is told on the map, where the player's record already contains the collection.
TEST(Collections, TellWhoHasLeftWhatTheyHavePaid)
{
    Finds game;
    auto& player = game.player();
    for (int id = 410101; id < 410112; ++id)
        game.casino().guest(player.playerId)->add("CollectibleSpec", id);
    for (const char* help : {"SlotsMap", "SlotsMapTorch"})
        player.sawHelp(help);
    game.get<model::IMasterControlProgram>().setState("map_slots_game");
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101);
    ASSERT_TRUE(game.waitForState("idle", 60));
    game.guest().chips = 100; // just enough for this spin
    player.chips.set(100);
    game.spin("1xShip", 410112);
    game.seconds(0.5);
    EXPECT_GE(player.chips, 25'000) << "otherwise the next press would lead to the shop";
    game.get<model::IMasterControlProgram>().executeAction("back");
    auto* complete = game.waitForDialog("CollectionCompleteDialogView", 40);
    ASSERT_TRUE(complete);
    game.seconds(1);
    EXPECT_EQ(complete->getLocLabelFromGroup("rewardAmount", 0)->text(), "25K");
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
    const auto* told = game.find<view::CollectionStoryView>(view::Layer::POPUP)->getLocLabel("storyText_left");
    EXPECT_NEAR(2 * told->y() + told->height(), told->parent()->height(), 2) << "in the middle of its frame";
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
    auto* story = game.find<view::CollectionStoryView>(view::Layer::POPUP);
    ASSERT_TRUE(story);
    EXPECT_EQ(story->getControl("collectibleImage")->parent()->alpha(), 1);
    game.tap(story->getButton("closeStoryButton"));
    game.seconds(0.5);
    game.keepPicture("story-4-closed");
    EXPECT_EQ(story->getControl("collectibleImage")->parent()->alpha(), 0) << "the piece doesn't stay above the reels";
}

TEST(Collections, LetThePlayerGoOnIfTheirStoryIsMissing)
{
    Finds game;
    game.openHarbours();
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4103);
    ASSERT_TRUE(game.waitForState("idle", 60));
    game.get<model::ILayoutDataModel>().addLayoutData("slots/AuroraExpress/auroraExpressStoryLayout.json", {});
    display::Container& layer = game.get<view::ViewLayerManager>().layer(view::Layer::POPUP);
    for (int at = layer.numChildren(); at-- > 0;) {
        if (layer.childAt(at)->name().ends_with("StoryLayout.json"))
            layer.childAt(at)->removeFromParent(true);
    }
    game.spin("3xHare", 410305);
    EXPECT_TRUE(game.waitForState("show_paylines")) << game.state();
}

TEST(Collections, StayAtTheirMachine)
{
    Finds game;
    auto* map = game.find<view::LobbyMapSlotsView>();
    ASSERT_TRUE(map);
    dynamic_cast<kit::Button&>(*map->getControlFromGroup("mapButton", 0)).dispatch(display::EventType::Triggered);
    ASSERT_TRUE(game.waitForState("idle", 60));
    game.signal("LeaveTableCommandSignal").dispatch();
    game.machine()->getButton("collectionsTouch")->dispatch(display::EventType::Triggered);
    ASSERT_TRUE(game.isFindShown()) << "the tray is open";
    game.seconds(10);
    EXPECT_FALSE(game.machine());
    EXPECT_FALSE(game.isFindShown()) << "it would cover the map";

    // Neither does one stay that the player opens before a find, which opens another one.
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101);
    ASSERT_TRUE(game.waitForState("idle", 60));
    game.spin("3xRope", 410101);
    game.machine()->getButton("collectionsTouch")->dispatch(display::EventType::Triggered);
    game.seconds(20);
    EXPECT_FALSE(game.isFindShown());
}

// A machine's layout can have a tray instead of the common bar.
TEST(Collections, FillTheTrayOfTheirMachine)
{
    Finds game;
    constexpr std::string_view layout = "slots/template/slotsTemplateView.json";
    auto& layouts = game.get<model::ILayoutDataModel>();
    Value changed = layouts.getLayoutData(layout);
    changed.set("overrides", json::read(R"json({"collection": {"children": [
        {"_type": "ui.controls.AnimatedDisplayObjectContainer", "id": "collectionsTray", "width": 64, "height": 64,
            "animation": {
                "openCollectionsBar": {"tweenType": "Tween", "target": "drawer", "duration": 0.2, "x": -300},
                "closeCollectionsBar": {"tweenType": "Tween", "target": "drawer", "duration": 0.2, "x": 200},
                "collectibleIn": {"tweenType": "Tween", "target": "collectibleIcon", "duration": 0.2, "alpha": 1},
                "collectibleOut": {"tweenType": "Tween", "target": "collectibleIcon", "duration": 0.2, "alpha": 0},
                "collectibleIconIn": {"tweenType": "Tween", "target": "collectibleIcon", "duration": 0.4, "alpha": 1}},
            "children": [
                {"_type": "ui.controls.LayoutGroup", "id": "drawer", "x": 200, "width": 280, "height": 90, "children": [
                    {"_type": "ui.controls.CollectibleButton", "group": "collectibleButton", "touchable": false, "scale": 0.8},
                    {"_type": "ui.controls.CollectibleButton", "group": "collectibleButton", "touchable": false, "scale": 0.8, "x": 95},
                    {"_type": "ui.controls.CollectibleButton", "group": "collectibleButton", "touchable": false, "scale": 0.8, "x": 190},
                    {"_type": "ui.controls.ZAZQuad", "id": "collectibleButtonHitbox", "width": 280, "height": 90, "alpha": 0.01,
                        "touchable": true}]},
                {"_type": "ui.controls.ZAZQuad", "id": "collectionsTouch", "width": 64, "height": 64, "touchable": true},
                {"_type": "ui.controls.ZAZImage", "id": "collectibleIcon", "width": 64, "height": 64}]},
        {"_type": "ui.controls.AnimatedDisplayObjectContainer", "id": "collectionsPopUp", "x": -400, "y": 100, "touchable": false,
            "animation": {"intro": {"tweenType": "Tween", "target": "collectedIcon", "duration": 2, "alpha": 1}},
            "children": [{"_type": "ui.controls.ZAZImage", "id": "collectedIcon", "width": 200, "height": 200, "alpha": 0}]}
    ]}})json"));
    layouts.addLayoutData(layout, changed);
    auto& guest = *game.casino().guest(game.player().playerId);
    guest.add("CollectibleSpec", 410101);
    game.player().inventory.addSpec("CollectibleSpec", 410101);
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101);
    ASSERT_TRUE(game.waitForState("idle", 60));
    auto& machine = *game.machine();
    const auto places = [&] { // "+" for each piece that is shown as found
        std::string all;
        for (int i = 0; i < machine.getControlGroupLength("collectibleButton"); ++i) {
            auto* place = machine.getFromGroup<ui::controls::CollectibleButton>("collectibleButton", i);
            all += !place->collectible() ? " " : place->getContextValue("hasEarned").truth() ? "+" : "-";
        }
        return all;
    };
    const auto isOpen = [&] { return machine.getControl("drawer")->x() == -300; };
    auto* icon = machine.getZAZImage("collectibleIcon");
    game.seconds(1);
    EXPECT_EQ(places(), "+--");
    EXPECT_EQ(icon->alpha(), 1);

    game.hand.tap(machine.getControl("collectionsTouch"));
    game.seconds(1);
    EXPECT_TRUE(isOpen());
    game.keepPicture("tray-0-open");
    game.hand.tap(machine.getControl("collectibleButtonHitbox"));
    auto* album = game.waitForDialog("CollectionDialogView");
    ASSERT_TRUE(album);
    game.tap(album->getButton("closeButton"));
    game.seconds(1);
    game.hand.tap(machine.getControl("collectionsTouch"));
    game.seconds(1);
    EXPECT_FALSE(isOpen());

    guest.slots.coming[4101] = 410103;
    game.spin("3xShip", 410102);
    ASSERT_TRUE(game.waitForState("show_paylines"));
    game.seconds(2);
    EXPECT_FALSE(isOpen()) << "the win comes first";
    ASSERT_TRUE(game.waitFor(isOpen, 5));
    game.seconds(1.5);
    game.keepPicture("tray-1-found");
    auto& specs = game.get<model::IGameSpecs>();
    const auto pictureOf = [&](int id) { return specs.getSpec<dataModel::spec::CollectibleSpec>(id)->imageUrl(); };
    EXPECT_EQ(machine.getZAZImage("collectedIcon")->imageUrl(), pictureOf(410102));
    EXPECT_EQ(places(), "+--") << "it is on its way";
    game.seconds(2);
    EXPECT_EQ(places(), "++-");
    EXPECT_FALSE(game.isFindShown()) << "the common bar stays away";

    EXPECT_EQ(icon->imageUrl(), "");
    game.spin("3xShip");
    game.seconds(1);
    game.keepPicture("tray-2-foreseen");
    EXPECT_EQ(icon->imageUrl(), pictureOf(410103));
    EXPECT_EQ(icon->alpha(), 1);
}
