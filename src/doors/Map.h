#pragma once
#include "base/Object.h"
#include "display/Forward.h"
#include "wiring/Signal.h"
#include <functional>

namespace signals::command {

// Opens the map of the slot machines.
struct DisplayMapLobbyCommandSignal : Signal<int> { }; // spec of the map

}

namespace view {

using MakeMapTicketPurchaseView = std::function<Ref<display::DisplayObject>(int32_t mapTicketSpecId)>; // "MapTicketPurchaseView"

}
