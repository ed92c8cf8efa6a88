#include "ui/controls/TouchSheet.h"

namespace ui::controls {

TouchSheet::TouchSheet(Ref<display::DisplayObject> contents, bool rotation, std::optional<Rect> bounds)
    : _turns(rotation)
    , _bounds(bounds)
{
    setUseHandCursor(true);
    if (!contents)
        return;
    if (rotation) {
        contents->setX(std::trunc(contents->width() / -2));
        contents->setY(std::trunc(contents->height() / -2));
    }
    addChild(std::move(contents));
}

void TouchSheet::touched(const display::TouchEvent& event)
{
    const auto moved = event.touches(this, display::TouchPhase::Moved);
    if (moved.size() == 1) {
        const Point way = moved[0]->movement(parent());
        setX(x() + way.x);
        setY(y() + way.y);
    } else if (moved.size() == 2)
        pinch(*moved[0], *moved[1]);
    if (_bounds)
        keepNear(*_bounds);
    const display::Touch* ended = event.touch(this, display::TouchPhase::Ended);
    if (ended && ended->tapCount() == 2)
        parent()->addChild(this);
}

void TouchSheet::pinch(const display::Touch& first, const display::Touch& second)
{
    const Point now = first.position(parent()) - second.position(parent());
    const Point before = first.previousPosition(parent()) - second.previousPosition(parent());
    const Point pivot = (first.previousPosition(this) + second.previousPosition(this)) * 0.5;
    const Point middle = (first.position(parent()) + second.position(parent())) * 0.5;
    setPivotX(pivot.x);
    setPivotY(pivot.y);
    setX(middle.x);
    setY(middle.y);

    constexpr double touching = 1; // when two fingers are closer together, their distance and angle can't be used
    const double length = std::hypot(now.x, now.y), lengthBefore = std::hypot(before.x, before.y);
    if (length < touching || lengthBefore < touching)
        return;
    if (_turns)
        setRotation(rotation() + std::atan2(now.y, now.x) - std::atan2(before.y, before.x));
    setScaleX(scaleX() * length / lengthBefore);
    setScaleY(scaleY() * length / lengthBefore);
}

void TouchSheet::keepNear(const Rect& bounds)
{
    const Rect edges = this->bounds(parent()); // a pinch has put the pivot between the fingers
    setX(x() - edges.x + std::clamp(edges.x, bounds.x - edges.width, bounds.right()));
    setY(y() - edges.y + std::clamp(edges.y, bounds.y - edges.height, bounds.bottom()));
}

}
