#pragma once
#include "base/Callback.h"
#include "base/Date.h"
#include "base/Numbers.h"
#include "base/Object.h"
#include "texts/Translation.h"
#include <string>

namespace dataModel {

// A game as a tile of a lobby shows it. Also used as a plain record of a game.
class LobbyButtonData2 : public Object {
public:
    static constexpr int32_t comingSoonLevel = 65000; // above all real levels, so that these games are sorted to the end

    // Blanks are removed from the theme. themeName is shown to players; default: the theme.
    void setTheme(std::string theme, int32_t themeId, int32_t specId = 0, const std::string& themeName = {});
    const std::string& theme() const { return _theme; }
    const std::string& themeName() const { return _themeName; }
    int32_t themeId() const { return _themeId; } // slot machines: id of the spec; blackjack tables: id of the theme
    int32_t specId() const { return _specId; }

    util::i18n::Translation name; // shown over the icon; empty: the icon says enough
    uint32_t buttonIndex = 0; // position on its page
    std::string lobbyIcon;
    std::string hoverSound = "casino_select_rollover";
    Callback<LobbyButtonData2&> onClick;

    // Access
    bool locked = false;
    int32_t minLevel = 0;
    bool comingSoon = false, newRelease = false, featuredGame = false, updatedRelease = false;
    bool isActive = false; // open now
    Date endDate; // end of the current opening time
    Date startDate; // start of the next opening time
    bool levelHappyHour = false; // open to lower levels for a limited time

    bool isBJ = false, isBJSlot = false, isTournament = false, highLimit = false;

    // The jackpot. The Jackpots know the current amount of those that the server has told; any other grows by itself.
    double jackpotAmount = unset, incrementAmount = 0; // in chips, and in chips per second
    double contributionRatio = unset; // 0 or unset: no jackpot
    bool hasServerJackpot = false; // the server has told the current amounts

private:
    std::string _theme, _themeName;
    int32_t _themeId = 0, _specId = 0;
};

}
