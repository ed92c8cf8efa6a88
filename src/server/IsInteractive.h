#pragma once
#include "base/Object.h"

namespace model {

// What covers the game. Nobody could press the buttons of a popup then, so failures reload the client instead.
struct IsInteractive : Object {
    bool preloader = true; // the splash screen
    bool loading = false; // the loading view
    bool isCovered() const { return preloader || loading; }
};

}
