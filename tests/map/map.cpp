#include "popups/Shown.h"
#include "ui/controls/ProfilePic.h"
#include "view/LobbyMapSlotsView.h"

namespace {

struct MapScreen : Shown {
    MapScreen()
    {
        classes.add<ui::controls::ProfilePic>();
        view = make<view::LobbyMapSlotsView>("map/lanternCoast.json", 4001);
        get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, view);
        seconds(2);
    }
    Ref<view::LobbyMapSlotsView> view;
};

}

TEST(Map, ShowsTheCoast)
{
    MapScreen game;
    ASSERT_TRUE(game.view->isLoaded());
    game.keepPicture("map-start");
}
