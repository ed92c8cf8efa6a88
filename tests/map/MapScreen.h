#pragma once
#include "hud/HUD.h"
#include "map/LobbyMapSlotsView.h"
#include "support/game/Shown.h"

// The map and the HUD above it, as after the login.
struct MapScreen : Shown {
    MapScreen();
    void enter(); // opens the map
    double at(const char* layer) { return map->getControl(layer)->x(); }
    double pixels() const { return options.screen.width / display->stage().size().width; } // pixels for each point

    Ref<view::LobbyMapSlotsView> map;
    Ref<view::HUD> hud;
};
