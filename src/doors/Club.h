#pragma once
#include "wiring/Signal.h"

namespace view {

// Shows how the player climbs from one tier of the players club to the next. It plays additions one after another.
class IVipMeter {
public:
    virtual ~IVipMeter() = default;
    virtual void addVipPoints(int32_t points) = 0;
    virtual bool checkClose() const = 0; // nothing is left to play
    BaseSignal checkCloseSignal{"VipStatusMeterView_checkClose"}; // it has played everything
    BaseSignal launchPlayersClubSignal{"VipStatusMeterView_launchPlayersClub"}; // the player wants to know more
};

}
