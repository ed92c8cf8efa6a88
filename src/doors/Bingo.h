#pragma once
#include "wiring/Signal.h"

namespace signals::command {

struct PlayBingoCommandSignal : Signal<int> { }; // hall

}
