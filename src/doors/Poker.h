#pragma once
#include "wiring/Signal.h"

namespace signals::command {

struct WatchPokerTableCommandSignal : Signal<double, int> { }; // game id and spec id of the table, from the hold'em lobby

}
