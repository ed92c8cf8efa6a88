#pragma once
#include "base/Date.h"
#include "base/Object.h"
#include <string>
#include <vector>

namespace dataModel {

// The limits that players set for themselves. Each can only be changed again after a waiting time.
struct ResponsibleGamingSettings : Record {
    ResponsibleGamingSettings();
    int32_t sessionTimeLimit = 0, dailyTimeLimit = 0; // minutes; 0: none
    int32_t dailyPurchaseLimit = -1, initialBetLimit = -1; // dollars, chips; -1: none
    Date sessionTimeLimitChangeAt, dailyTimeLimitChangeAt, dailyPurchaseLimitChangeAt, initialBetLimitChangeAt;
    static void describe(Describe<ResponsibleGamingSettings>&);
};

// The choices of the settings dialog, saved at the server.
struct PlayerSettingsData : Record {
    double soundVolume = 0.6, musicVolume = 0.6;
    bool keyboardEnabled = true, profanityFilterEnabled = true, tableInvitesEnabled = true, botsEnabled = true;
    bool privateProfile = false, highVisDeck = false;
    bool showPopups = true; // offers may open by themselves
    bool showChatToasters = true;
    Ref<ResponsibleGamingSettings> rg = make<ResponsibleGamingSettings>();

    // The screens whose help the player has seen. Only a longer list replaces it: an older one from the server removes none.
    const std::vector<std::string>& seenHelp() const { return _seenHelp; }
    void setSeenHelp(std::vector<std::string>);
    static void describe(Describe<PlayerSettingsData>&);

private:
    std::vector<std::string> _seenHelp;
};

}
