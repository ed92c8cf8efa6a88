#pragma once
#include "display/Container.h"
#include "display/Touch.h"

namespace ui::controls {

// A sheet that the player can move with one finger, scale with two, and perhaps rotate. A double tap brings it to the front.
class TouchSheet : public display::Container {
public:
    explicit TouchSheet(
        Ref<display::DisplayObject> contents = nullptr, bool rotation = false, std::optional<Rect> bounds = std::nullopt);
    void touched(const display::TouchEvent&) override;

private:
    void pinch(const display::Touch&, const display::Touch&);
    void keepNear(const Rect&);

    const bool _turns;
    const std::optional<Rect> _bounds; // in the parent's coordinates; an edge of the sheet stays at it
};

}
