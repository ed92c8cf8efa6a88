#pragma once
#include "kit/Theme.h"

class Kernel;

namespace display {
class Container;
class Stage;
}

// Every control in every state, on 1100 x 700 points, as the present theme dresses them.
void showControls(display::Container&);
// And with a theme of its own, which must be kept.
Ref<kit::Theme> showGallery(Kernel&, display::Stage&);
