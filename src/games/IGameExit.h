#pragma once
#include "base/Callback.h"

namespace service {

// Leaves whatever game the player is in.
class IGameExit {
public:
    virtual ~IGameExit() = default;
    // Calls `next` when the player has left and the loading view covers the screen. Returns false if the player is in no game, or
    // is leaving already.
    virtual bool leaveThen(Callback<> next) = 0;
};

}
