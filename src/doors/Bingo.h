#pragma once
#include "wiring/Signal.h"

namespace signals::command {

struct PlayBingoCommandSignal : Signal<int> { }; // hall

}

namespace service {

// Cheats for developers.
class IBingoCheats {
public:
    virtual ~IBingoCheats() = default;
    virtual void powerupCheat(int32_t powerup) = 0; // fills the powerup meter of the current hall with it
};

}
