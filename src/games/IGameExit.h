#pragma once
#include "base/Callback.h"

namespace service {

// The way out of whatever game the player is in.
class IGameExit {
public:
    virtual ~IGameExit() = default;
    // Goes on when the player has left and the loading view covers the screen. False: there is nothing to leave, or he is on his
    // way out already.
    virtual bool leaveThen(Callback<> next) = 0;
};

}
