#pragma once
#include "hud/MiniMenuView.h"

namespace view {

// The bar above all lobbies and games: what the player has, how far he has come, and the way back.
class HUD : public BaseView {
public:
    static constexpr const char* NAME = "HUD"; // others find it by that on its layer
    HUD()
        : BaseView("hudMainLayout.json")
    {
        _showActivity = false;
        setName(NAME);
    }
    ui::controls::MiniMenuView* miniMenu() const { return getControl<ui::controls::MiniMenuView>("miniMenu", true); }
};

}
