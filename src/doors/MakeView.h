#pragma once
#include "base/Object.h"
#include "display/Forward.h"
#include <functional>

namespace view {

// Makes a view of another feature. The feature registers this function under the view's name, such as "LobbyView". Views with
// arguments have function types of their own, in the header of their feature in this folder.
using MakeView = std::function<Ref<display::DisplayObject>()>;

}
