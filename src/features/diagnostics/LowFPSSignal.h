#pragma once
#include "wiring/Signal.h"

namespace signals {

struct LowFPSSignal : Signal<int32_t> { }; // frames a second, for a whole minute

}
