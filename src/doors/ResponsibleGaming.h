#pragma once
#include "texts/Translation.h"
#include "wiring/Signal.h"

namespace dataModel {

// Which of the limits that the player has set himself is reached.
struct ResponsibleGamingDisplayContent {
    util::i18n::Translation displayType; // one of these, or the server's own words
    static constexpr const char *RGBetLimit = "{UI.responsible_gaming_intial_bet_exceeded}",
                                *RGSessionTimeLimit = "{UI.responsible_gaming_session_time_exceeded}",
                                *RGDailyTimeLimit = "{UI.responsible_gaming_daily_time_exceeded}",
                                *RGServerErrorMesssage = "{UI.responsible_gaming_time_limits_exceeded}",
                                *RGPurchaseLimit = "{UI.responsible_gaming_daily_purchase_limit_exceeded}";
};

}

namespace signals {

struct ResponsibleGamingDisplaySignal : Signal<const dataModel::ResponsibleGamingDisplayContent&> { };

}
