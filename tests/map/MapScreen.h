#pragma once
#include "hud/HUD.h"
#include "map/LobbyMapSlotsView.h"
#include "support/game/Shown.h"

// The Lantern Coast with the HUD above it, as a player finds them after the login.
struct MapScreen : Shown {
    MapScreen();
    void enter(); // the map comes up
    double at(const char* layer) { return map->getControl(layer)->x(); }
    double pixels() const { return options.screen.width / display->stage().size().width; } // in a point

    Ref<view::LobbyMapSlotsView> map;
    Ref<view::HUD> hud;
};
