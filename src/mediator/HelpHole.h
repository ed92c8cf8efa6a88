#pragma once
#include "view/BaseHelpView.h"

namespace mediator {

// Where help leaves the screen open, and what lies around that.
struct HelpHole {
    Rect area; // on the stage

    explicit HelpHole(const Rect& area)
        : area(area)
    {
    }
    explicit HelpHole(const display::DisplayObject& control);

    // Everything but the hole, for "leftQuad", "topQuad", "rightQuad" and "bottomQuad".
    std::array<Rect, 4> covers(Size stage) const;
    void cover(view::BaseHelpView&) const;

    // Where a box of that size goes: beside the hole if there is room, at the far edge of the screen if not.
    Point placeFor(Size box, Size stage) const;
};

}
