#pragma once
#include "base/Date.h"
#include "base/Object.h"
#include <string>
#include <vector>

namespace dataModel {

// The limits that a player has set for himself. Each may change again after a while.
struct ResponsibleGamingSettings : Record {
    ResponsibleGamingSettings();
    int32_t sessionTimeLimit = 0, dailyTimeLimit = 0; // minutes; 0: none
    int32_t dailyPurchaseLimit = -1, initialBetLimit = -1; // dollars, chips; -1: none
    Date sessionTimeLimitChangeAt, dailyTimeLimitChangeAt, dailyPurchaseLimitChangeAt, initialBetLimitChangeAt;
    static void describe(Describe<ResponsibleGamingSettings>&);
};

// What the player has set in the settings dialog, kept at the server.
struct PlayerSettingsData : Record {
    double soundVolume = 0.6, musicVolume = 0.6;
    bool keyboardEnabled = true, profanityFilterEnabled = true, tableInvitesEnabled = true, botsEnabled = true;
    bool privateProfile = false, highVisDeck = false;
    bool showPopups = true; // offers that come by themselves
    bool showChatToasters = true;
    Ref<ResponsibleGamingSettings> rg = make<ResponsibleGamingSettings>();

    // The screens whose help the player has seen. The list only grows: an older one from the server takes nothing away.
    const std::vector<std::string>& seenHelp() const { return _seenHelp; }
    void setSeenHelp(std::vector<std::string>);
    static void describe(Describe<PlayerSettingsData>&);

private:
    std::vector<std::string> _seenHelp;
};

}
