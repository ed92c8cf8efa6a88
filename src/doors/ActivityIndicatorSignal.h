#pragma once
#include "base/Geometry.h"
#include "wiring/Signal.h"

namespace signals {

// True when something starts to load that the player waits for, false when it has loaded. The receiver counts both and shows the
// indicator while the count is above zero.
struct ActivityIndicatorSignal : Signal<bool, Point> { };

}
