#pragma once

class Kernel;

namespace view {

// The bar above all lobbies and games. Behind the player's accounts and the navigation.
void installHud(Kernel&);

}
