#pragma once

class Kernel;

namespace view {

// The map of the slot machines. Behind the lobby.
void installMap(Kernel&);

}
