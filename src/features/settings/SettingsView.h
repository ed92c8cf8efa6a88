#pragma once
#include "view/BaseView.h"

namespace view {

// What the player can choose for himself, and the way out.
class SettingsView : public BaseView {
public:
    SettingsView()
        : BaseView("settingsViewLayout.json")
    {
        _showActivity = false;
    }
};

}
