#pragma once
#include "base/Object.h"
#include "device/Forward.h"

class Scoped;

namespace device {

// Reads the system's events at the beginning of each frame, as long as the result is held, and hands them on.
Ref<Scoped> readEvents(Window&, Input&, LifeCycle&);

}
