#pragma once
#include "wiring/Signal.h"

namespace signals::command {

struct PlayVideoPokerCommandSignal : Signal<int> { }; // spec

}
