#pragma once
#include "base/Object.h"
#include "device/Forward.h"

class Scoped;

namespace device {

// Reads the system's events at the beginning of each frame and passes them on, as long as the result is held.
Ref<Scoped> readEvents(Window&, Input&, LifeCycle&);

}
