#pragma once
#include "base/Dictionary.h"
#include "base/Numbers.h"
#include "core/TimeUtil.h"
#include "records/PlayerIdentity.h"

namespace model {

// Current data about a game's jackpot or waiting times.
struct ThemeStateModel : Record {
    int32_t specId = 0;
    Date lastUpdate = util::TimeUtil::longAgo();
    static void describe(Describe<ThemeStateModel>&);
};

// For games with a jackpot.
struct JackpotThemeStateModel : ThemeStateModel {
    // now, one minute ago, two minutes ago
    double progressiveJackpot = unset, pjCachedOneMinute = unset, pjCachedTwoMinute = unset;
    double lastWinnerWinAmount = unset;
    Ref<const dataModel::PlayerIdentity> lastWinnerPlayerIdentity;
    Date lastWinnerWinTime = util::TimeUtil::longAgo();
    static void describe(Describe<JackpotThemeStateModel>&);
};

struct SlotThemeStateModel : JackpotThemeStateModel {
    static void describe(Describe<SlotThemeStateModel>&);
};

struct VideoPokerThemeStateModel : JackpotThemeStateModel {
    static void describe(Describe<VideoPokerThemeStateModel>&);
};

// For poker tables: waiting times until the next opponent.
struct PokerThemeStateModel : ThemeStateModel {
    Dictionary<int32_t, std::vector<double>> avgWaitTime; // by the number of opponents at the table
    static void describe(Describe<PokerThemeStateModel>&);
};

}
