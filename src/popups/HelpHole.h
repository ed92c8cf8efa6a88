#pragma once
#include "view/BaseView.h"
#include <array>

namespace mediator {

// The rectangle that help leaves uncovered.
struct HelpHole {
    Rect area; // in stage coordinates

    explicit HelpHole(const Rect& area)
        : area(area)
    {
    }
    explicit HelpHole(const display::DisplayObject& control);
    // The bounds of the control in stage coordinates, without a margin.
    static Rect placeOf(const display::DisplayObject& control);

    // The areas around the hole, for the controls "leftQuad", "topQuad", "rightQuad" and "bottomQuad".
    std::array<Rect, 4> covers(Size stage) const;
    void cover(view::BaseView&) const;

    // The position for a box of that size, always on the screen: beside the hole if there is room, otherwise at the edge that is
    // farther away.
    Point placeFor(Size box, Size stage) const;
};

// Moves and resizes a control to fill an area.
void spread(display::DisplayObject&, const Rect&);

}
