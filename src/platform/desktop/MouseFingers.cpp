#include "desktop/MouseFingers.h"
#include "device/Input.h"

namespace device {

namespace {
constexpr double pivotDistance = 60; // from the press to the pivot on its left
constexpr double pinchBegins = 4; // the way of the mouse after which a press with Ctrl is no click any more
constexpr double fingerDistance = 20; // between fingers that move side by side
}

Point MouseFingers::place(int finger, Point pointer) const
{
    if (_pivot)
        return finger == 0 ? pointer : *_pivot * 2 - pointer;
    return pointer + Point{(finger - (_count - 1) / 2.) * fingerDistance, 0};
}

void MouseFingers::touchAll(TouchPhase phase, Point pointer)
{
    for (int finger = 0; finger < _count; ++finger)
        _input.touch(_first + finger, phase, place(finger, pointer), *_down != Left);
}

// The second finger of a pinch comes with the movement: a click must not press what lies in its place.
bool MouseFingers::awaitsPinch(Point pointer)
{
    if (!_pivot || _count == 2)
        return false;
    const Point began = *_pivot + Point{pivotDistance, 0}, way = pointer - began;
    if (std::hypot(way.x, way.y) < pinchBegins)
        return true;
    _count = 2;
    _input.touch(_first + 1, TouchPhase::Began, place(1, began));
    return false;
}

void MouseFingers::move(Point pointer)
{
    if (_down && !awaitsPinch(pointer))
        touchAll(TouchPhase::Moved, pointer);
    _input.hover(pointer);
}

void MouseFingers::press(Button button, Point pointer, bool shift, bool ctrl)
{
    _input.hover(pointer);
    if (_down)
        return;
    _down = button;
    bool pinches = button == Left && ctrl;
    _pivot = pinches ? std::optional(pointer - Point{pivotDistance, 0}) : std::nullopt;
    // Each button has its own finger ids, so that taps of two buttons are never counted together.
    _first = button == Left ? 0 : button == Right ? 2 : 4;
    _count = button == Left ? 1 : button == Right ? 2 : 3 + shift;
    touchAll(TouchPhase::Began, pointer);
}

void MouseFingers::release(Button button, Point pointer)
{
    _input.hover(pointer);
    if (_down != button)
        return;
    touchAll(TouchPhase::Ended, pointer);
    _down.reset();
}

void MouseFingers::leave()
{
    _input.hover({});
}

void MouseFingers::cancel()
{
    _down.reset();
    _input.cancelFingers();
}

}
