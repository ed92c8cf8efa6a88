#pragma once

class Kernel;

namespace view {

// What the player can choose for himself. Behind the player's accounts and the popups.
void installSettings(Kernel&);

}
