#pragma once
#include "kit/Theme.h"

class Kernel;

namespace display {
class Stage;
}

// Every control in every state, on a stage of 1100 x 520. The theme that it gives must be kept.
Ref<kit::Theme> showGallery(Kernel&, display::Stage&);
