#pragma once
#include "base/Object.h"

class Injector;
class Scoped;

namespace display {
class Display;
}

namespace device {

// Shows the device's cards, its turning ring and web pages over the game, as long as the result is held. They need nothing but
// a font.
Ref<Scoped> drawPanels(display::Display&, Injector&);

}
