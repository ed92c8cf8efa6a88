#pragma once
#include "ui/controls/ZAZButton.h"
#include "view/BaseView.h"

namespace ui::controls {

// The menu that slides out below the HUD. It is controlled by the HUD.
class MiniMenuView : public view::BaseView {
public:
    MiniMenuView();

    // Each returns none if the layout has no such button.
    ZAZButton* fullScreen() const { return getButton("fullScreen", true); }
    ZAZButton* dailyChallenge() const { return getButton("dailyChallenge", true); }
    ZAZButton* inbox() const { return getButton("inbox", true); }
    ZAZButton* profile() const { return getButton("profile", true); }
    ZAZButton* leaderboard() const { return getButton("leaderboard", true); }
    ZAZButton* collections() const { return getButton("collections", true); }
    ZAZButton* mute() const { return getButton("mute", true); }
    ZAZButton* settings() const { return getButton("settings", true); }

    void setInboxNotifCount(uint32_t count) { showCount("inboxNotifCount", "inboxNotif", count); }
    void setSettingsNotifCount(uint32_t count) { showCount("settingsNotifCount", "settingsNotif", count); }

    // Keeps the badge's right edge in place when its number gets longer.
    static void anchorBadge(kit::Control* badge);
    static void describe(Describe<MiniMenuView>&);

private:
    void showCount(const char* name, const char* badge, uint32_t count);
};

}
