#pragma once

class Kernel;

namespace ui {

// The game's own controls, which layouts get where they name those of the platform.
void installControls(Kernel&);

}
