#include "records/PlayerSettingsData.h"
#include "core/TimeUtil.h"
#include "reflect/Describe.h"

namespace dataModel {

ResponsibleGamingSettings::ResponsibleGamingSettings()
{
    sessionTimeLimitChangeAt = dailyTimeLimitChangeAt = dailyPurchaseLimitChangeAt = initialBetLimitChangeAt
        = util::TimeUtil::longAgo();
}

void PlayerSettingsData::setSeenHelp(std::vector<std::string> seen)
{
    if (seen.size() > _seenHelp.size())
        _seenHelp = std::move(seen);
}

void ResponsibleGamingSettings::describe(Describe<ResponsibleGamingSettings>& c)
{
    using T = ResponsibleGamingSettings;
    c.fields<&T::sessionTimeLimit, &T::dailyTimeLimit, &T::dailyPurchaseLimit, &T::initialBetLimit, &T::sessionTimeLimitChangeAt,
        &T::dailyTimeLimitChangeAt, &T::dailyPurchaseLimitChangeAt, &T::initialBetLimitChangeAt>();
}

void PlayerSettingsData::describe(Describe<PlayerSettingsData>& c)
{
    using T = PlayerSettingsData;
    c.fields<&T::soundVolume, &T::musicVolume, &T::keyboardEnabled, &T::profanityFilterEnabled, &T::tableInvitesEnabled,
        &T::botsEnabled, &T::privateProfile, &T::highVisDeck, &T::showPopups, &T::showChatToasters>();
    c.property<&T::seenHelp, &T::setSeenHelp>();
    c.field<&T::rg>();
}

}
