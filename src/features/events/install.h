#pragma once

class Kernel;

namespace command::event {

// What the player is shown of all that the server tells him beside its answers. Behind accounts, company and popups.
void installPlayerEvents(Kernel&);

}
