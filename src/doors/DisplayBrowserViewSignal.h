#pragma once
#include "wiring/Signal.h"

namespace signals {

// Shows a page of the web within the game.
struct DisplayBrowserViewSignal : Signal<const std::string&> { };

}
