#pragma once

class Kernel;

namespace view {

// Help, pages of the web, and small dialogs that several features open. Behind the player's accounts.
void installDialogs(Kernel&);

}
