#pragma once
#include "base/Numbers.h"
#include "core/TimeUtil.h"
#include "records/PlayerIdentity.h"

namespace model {

// What the server tells of a theme's jackpot or waiting list, by the id of the game's spec.
struct ThemeStateModel : Record {
    int32_t specId = 0;
    Date lastUpdate = util::TimeUtil::longAgo();
    static void describe(Describe<ThemeStateModel>&);
};

struct SlotThemeStateModel : ThemeStateModel {
    double progressiveJackpot = unset, pjCachedOneMinute = unset, pjCachedTwoMinute = unset; // now, one and two minutes before
    double lastWinnerWinAmount = unset;
    Ref<const dataModel::PlayerIdentity> lastWinnerPlayerIdentity;
    Date lastWinnerWinTime = util::TimeUtil::longAgo();
    static void describe(Describe<SlotThemeStateModel>&);
};

}
