#include "MapScreen.h"
#include "app/Features.h"
#include "games/MasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/GameSpecService.h"

MapScreen::MapScreen()
{
    features::installFriends(*this);
    features::installSharing(*this);
    features::installMap(*this);
    features::installHud(*this);
    features::installSettings(*this);
    get<service::GameSpecService>().loadStartupData();
    frames(10);
    get<service::GameSpecService>().loadGameSpecs();
    frames(10);
    auto& player = get<model::ZAZSlotsPlayerModel>();
    player.setXp(1);
    player.sawHelp("SlotsMap");
    player.chips.set(20000);
    player.zolts.set(25);
    get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_MAP_SLOTS_LOBBY);
}

void MapScreen::enter()
{
    map = make<view::LobbyMapSlotsView>("map/lanternCoast.json", 4001);
    get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, map);
    if (!hud) {
        hud = make<view::HUD>();
        get<view::ViewLayerManager>().layerAddChild(view::Layer::HUD, hud);
    }
    seconds(2);
}
