#pragma once
#include "base/Object.h"

namespace model {

// Whether the splash screen or a loading view covers the game. The player can't press the buttons of a popup then, so failures
// reload the client instead.
struct IsInteractive : Object {
    bool preloader = true; // the splash screen
    bool loading = false; // the loading view
    bool isCovered() const { return preloader || loading; }
};

}
