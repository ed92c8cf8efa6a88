#pragma once
#include "base/Object.h"

class Injector;
class Scoped;

namespace display {
class Display;
}

namespace device {

// Draws panels, the spinner and web pages over the game, as long as the result is held. This only needs a font.
Ref<Scoped> drawPanels(display::Display&, Injector&);

}
