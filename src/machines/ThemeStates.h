#pragma once
#include "base/Dictionary.h"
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

// Of a game with a jackpot.
struct JackpotThemeStateModel : ThemeStateModel {
    double progressiveJackpot = unset, pjCachedOneMinute = unset, pjCachedTwoMinute = unset; // now, one and two minutes before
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

// Of a poker table: how long one waits for the next opponent.
struct PokerThemeStateModel : ThemeStateModel {
    Dictionary<int32_t, std::vector<double>> avgWaitTime; // by the number of those who sit there already
    static void describe(Describe<PokerThemeStateModel>&);
};

}
