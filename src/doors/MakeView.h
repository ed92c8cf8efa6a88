#pragma once
#include "base/Object.h"
#include "display/Forward.h"
#include <functional>

namespace view {

// Views that somebody shows without knowing their feature: that one registers them as named values, "LobbyView". Those that need
// to be told something have makers of their own, in the door of their feature.
using MakeView = std::function<Ref<display::DisplayObject>()>;

}
