#pragma once
#include "wiring/Signal.h"

namespace signals {

struct LowFPSSignal : Signal<int32_t> { }; // frames per second; dispatched after a whole minute with a low rate

}
