#pragma once
#include "wiring/Signal.h"

namespace signals::command {

struct PlayBingoCommandSignal : Signal<int> { }; // hall

}

namespace service {

// For developers.
class IBingoCheats {
public:
    virtual ~IBingoCheats() = default;
    virtual void powerupCheat(int32_t powerup) = 0; // puts it on the meter of the hall where the player is
};

}
