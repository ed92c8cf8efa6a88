#pragma once
#include "base/Object.h"

namespace model {

// Since when the player waits for the lobby: since the start of the application, later since leaving a game. Seconds since the
// start.
struct LoadStartTime : Object {
    double time = 0;
};

}
