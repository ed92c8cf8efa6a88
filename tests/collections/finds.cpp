#include "doors/Collections.h"
#include "map/LobbyMapSlotsView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/CollectionSpecs.h"
#include "slots/machine/SlotsTemplateView.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

// A spin that wins also finds the last piece: first the player sees what he has found, then what he has won, then the story of the
// collection and what it pays.
TEST(Collections, AreCompletedAtTheMachine)
{
    Application game;
    game.open();
    game.seconds(2);
    logIn(game);
    game.seconds(3);
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    auto& guest = *game.casino().guest(player.playerId);
    for (int id = 410101; id < 410112; ++id) {
        guest.add("CollectibleSpec", id);
        player.inventory.addSpec("CollectibleSpec", id);
    }
    auto& layer = game.get<view::ViewLayerManager>().layer(view::Layer::GAME);
    auto find = [&]<class V>(V*) -> V* {
        for (int i = 0; i < layer.numChildren(); ++i) {
            if (auto* view = dynamic_cast<V*>(layer.childAt(i)); view && view->isLoaded())
                return view;
        }
        return nullptr;
    };
    auto machine = [&] { return find((view::SlotsTemplateView*)nullptr); };
    auto* map = find((view::LobbyMapSlotsView*)nullptr);
    ASSERT_TRUE(map);
    dynamic_cast<kit::Button&>(*map->getControlFromGroup("mapButton", 0)).dispatch(display::EventType::Triggered);
    ASSERT_TRUE(game.waitFor(machine, 60));
    auto state = [&] { return machine()->getContextValue("CURRENT_STATE").toText(); };
    ASSERT_TRUE(game.waitFor([&] { return state() == "idle"; }, 30));

    game.casino().plan().read(Value::map({{"spins", Value::list({Value::map({{"symbols", "3xShip"}, {"collectible", 410112}})})}}));
    machine()->getButton("spinButton")->dispatch(display::EventType::Triggered);
    ASSERT_TRUE(game.waitFor([&] { return state() == "show_collection_tray"; }, 20)) << state();
    game.seconds(1.5);
    game.keepPicture("collection-1-found");
    EXPECT_TRUE(player.inventory.has<dataModel::spec::CollectibleSpec>(410112));
    EXPECT_TRUE(game.waitFor([&] { return state() == "show_paylines"; }, 10)) << "the win follows";

    auto& popups = game.get<view::PopupManager>();
    ASSERT_TRUE(game.waitFor([&] { return popups.find("CollectionCompleteDialogView"); }, 20));
    game.seconds(2);
    game.keepPicture("collection-2-complete");
    popups.find("CollectionCompleteDialogView")->getButton("okButton")->dispatch(display::EventType::Triggered);
    game.seconds(1);
    EXPECT_EQ(player.chips, guest.chips) << "the collection has paid";
    EXPECT_GT(player.chips, 40'000);

    popups.open<view::MakeCollectionsView>("CollectionMainDialogView", {}, 4101);
    game.seconds(2);
    game.keepPicture("collection-3-album");
    popups.find("CollectionMainDialogView")->getButton("nextButton")->dispatch(display::EventType::Triggered);
    game.seconds(1.5);
    game.keepPicture("collection-4-next");
}
