#pragma once
#include "display/Container.h"

namespace util::BaseViewUtil {

// The nearest one around an object, never the object itself.
template <class T> T* getParentByClass(const display::DisplayObject& object)
{
    for (display::Container* each = object.parent(); each; each = each->parent()) {
        if (T* found = dynamic_cast<T*>(each))
            return found;
    }
    return nullptr;
}

}

namespace util::ControlsUtil {

// How large one unit of an object shows, as far as the tree goes up. A point that is handed in is multiplied.
Point getTotalScale(const display::DisplayObject&, Point = {1, 1});

}
