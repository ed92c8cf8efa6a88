#pragma once
#include "view/BaseView.h"
#include <array>

namespace mediator {

// Where help leaves the screen open, and what lies around that.
struct HelpHole {
    Rect area; // on the stage

    explicit HelpHole(const Rect& area)
        : area(area)
    {
    }
    explicit HelpHole(const display::DisplayObject& control);
    static Rect placeOf(const display::DisplayObject& control); // on the stage, without any space around it

    // Everything but the hole, for "leftQuad", "topQuad", "rightQuad" and "bottomQuad".
    std::array<Rect, 4> covers(Size stage) const;
    void cover(view::BaseView&) const;

    // Where a box of that size goes: beside the hole if there is room, at the far edge of the screen if not.
    Point placeFor(Size box, Size stage) const;
};

// Lays a control over an area.
void spread(display::DisplayObject&, const Rect&);

}
