#pragma once
#include "hud/MiniMenuView.h"

namespace view {

// The bar above all lobbies and games: balances, level, drinks, menu and back button.
class HUD : public BaseView {
public:
    static constexpr const char* NAME = "HUD"; // the view's name on Layer::HUD
    HUD()
        : BaseView("hudMainLayout.json")
    {
        _showActivity = false;
        setName(NAME);
    }
    ui::controls::MiniMenuView* miniMenu() const { return getControl<ui::controls::MiniMenuView>("miniMenu", true); }
};

}
