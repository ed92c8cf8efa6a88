#pragma once
#include "wiring/Signal.h"

namespace signals::command {

struct WatchPokerTableCommandSignal : Signal<double, int> { }; // its game, and its spec: from the hold'em lobby

}
