#pragma once
#include "wiring/Scoped.h"

namespace display {

// Whatever can be heard.
class EventTarget : public Scoped { };

}
