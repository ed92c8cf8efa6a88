#pragma once
#include "kit/Theme.h"

class Kernel;

namespace display {
class Container;
class Stage;
}

// Shows each control in each state, on 1100 x 700 points, with the current theme.
void showControls(display::Container&);
// The same with a theme of its own. Keep the returned reference while the controls are shown.
Ref<kit::Theme> showGallery(Kernel&, display::Stage&);
