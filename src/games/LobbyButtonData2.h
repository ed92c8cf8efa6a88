#pragma once
#include "base/Callback.h"
#include "base/Date.h"
#include "base/Numbers.h"
#include "base/Object.h"
#include <string>

namespace dataModel {

// One game as a tile of a lobby shows it. Other screens that speak of a game use it as a plain record.
class LobbyButtonData2 : public Object {
public:
    static constexpr int32_t comingSoonLevel = 65000; // nobody gets there, so these come after all others

    // The theme is kept without blanks. Its name is what players read; the theme itself when none is given.
    void setTheme(std::string theme, int32_t themeId, int32_t specId = 0, const std::string& themeName = {});
    const std::string& theme() const { return _theme; }
    const std::string& themeName() const { return _themeName; }
    int32_t themeId() const { return _themeId; } // of slot machines the spec, of blackjack tables the theme
    int32_t specId() const { return _specId; }

    uint32_t buttonIndex = 0; // on its page
    std::string lobbyIcon;
    std::string hoverSound = "casino_select_rollover";
    Callback<LobbyButtonData2&> onClick;

    // Who may play, and when.
    bool locked = false;
    int32_t minLevel = 0;
    bool comingSoon = false, newRelease = false, featuredGame = false, updatedRelease = false;
    bool isActive = false; // open now
    Date endDate; // of the time in which it is open
    Date startDate; // of the next such time
    bool levelHappyHour = false; // lower levels may play for a while

    bool isBJ = false, isBJSlot = false, isTournament = false, highLimit = false;

    // The jackpot, which grows between what the server tells of it.
    double jackpotAmount = unset, incrementAmount = 0; // chips, and chips in a second
    double contributionRatio = unset; // 0 or none: it has no jackpot
    bool hasServerJackpot = false;

private:
    std::string _theme, _themeName;
    int32_t _themeId = 0, _specId = 0;
};

}
