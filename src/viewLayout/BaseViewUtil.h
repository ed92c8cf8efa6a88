#pragma once
#include "display/Container.h"

namespace util::BaseViewUtil {

// The nearest ancestor of a class; never the object itself.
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

// The scale of an object including all its ancestors, multiplied with the given one.
Point getTotalScale(const display::DisplayObject&, Point = {1, 1});

}
