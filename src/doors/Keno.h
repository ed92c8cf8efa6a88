#pragma once
#include "wiring/Signal.h"

namespace signals::command {

struct PlayKenoCommandSignal : Signal<int> { }; // spec

}
