#pragma once

class Kernel;

namespace view {

// The map of the slot machines, and the frame of all other lobbies. Behind the navigation.
void installMap(Kernel&);

}
