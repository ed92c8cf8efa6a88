#pragma once
#include "wiring/Signal.h"

namespace signals::command {

// Brings up the map of the slot machines.
struct DisplayMapLobbyCommandSignal : Signal<int> { }; // its spec

}
