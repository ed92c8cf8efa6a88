#pragma once
#include "base/Geometry.h"
#include "wiring/Signal.h"

namespace signals {

// Something loads that the player waits for, or it is there. Whoever shows it counts.
struct ActivityIndicatorSignal : Signal<bool, Point> { };

}
