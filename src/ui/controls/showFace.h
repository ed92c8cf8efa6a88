#pragma once
#include "display/Forward.h"
#include <string>

namespace viewLayout {
class ViewLayout;
}

namespace ui::controls {

// Shows a player's picture in an image of the layout (may be null). Until it has loaded, and for who has none, a general one
// stands there.
void showFace(viewLayout::ViewLayout&, display::DisplayObject* image, const std::string& url);

}
