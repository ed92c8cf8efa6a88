#pragma once
#include "texts/Translation.h"
#include "wiring/Signal.h"

namespace dataModel {

// The player has reached one of their own limits.
struct ResponsibleGamingDisplayContent {
    util::i18n::Translation displayType; // one of the texts below, or a text from the server
    static constexpr const char *RGBetLimit = "{UI.responsible_gaming_intial_bet_exceeded}",
                                *RGSessionTimeLimit = "{UI.responsible_gaming_session_time_exceeded}",
                                *RGDailyTimeLimit = "{UI.responsible_gaming_daily_time_exceeded}",
                                *RGServerErrorMesssage = "{UI.responsible_gaming_time_limits_exceeded}",
                                *RGPurchaseLimit = "{UI.responsible_gaming_daily_purchase_limit_exceeded}";
    // With this message the server refuses to let the player go on when a time limit is reached. An event says why.
    static constexpr const char* timeIsOver = "responsible_gaming_time_limits_exceeded";
};

}

namespace model {

// The time that players allow themselves to play.
class IPlayingTime {
public:
    virtual ~IPlayingTime() = default;
    // From the moment when the time is over until the player enters the next game. Nothing is advertised then.
    virtual bool isOver() const = 0;
};

}

namespace signals {

struct ResponsibleGamingDisplaySignal : Signal<const dataModel::ResponsibleGamingDisplayContent&> { };

}
