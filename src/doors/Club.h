#pragma once
#include "wiring/Signal.h"

namespace view {

// The progress bar between two tiers of the players club. Added points are animated one after another.
class IVipMeter {
public:
    virtual ~IVipMeter() = default;
    virtual void addVipPoints(int32_t points) = 0;
    virtual bool checkClose() const = 0; // no animation is running or waiting
    virtual void endAllAnimation() = 0; // shows the result at once, without checkCloseSignal
    BaseSignal checkCloseSignal{"VipStatusMeterView_checkClose"}; // all animations have finished
    BaseSignal launchPlayersClubSignal{"VipStatusMeterView_launchPlayersClub"}; // the player has tapped for more information
};

}
