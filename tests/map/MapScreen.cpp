#include "MapScreen.h"
#include "friends/install.h"
#include "games/MasterControlProgram.h"
#include "hud/install.h"
#include "lobby/install.h"
#include "map/install.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/GameSpecService.h"
#include "settings/install.h"
#include "sharing/install.h"

MapScreen::MapScreen()
{
    service::installFriends(*this);
    service::installSharing(*this);
    view::installLobby(*this);
    view::installMap(*this);
    view::installHud(*this);
    view::installSettings(*this);
    get<service::GameSpecService>().loadStartupData();
    frames(10);
    get<service::GameSpecService>().loadGameSpecs();
    frames(10);
    auto& player = get<model::ZAZSlotsPlayerModel>();
    player.setXp(1);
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
