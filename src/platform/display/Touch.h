#pragma once
#include "device/Input.h"
#include "display/Events.h"
#include <optional>
#include <span>

namespace display {

using device::TouchPhase;

// One finger, or the mouse's pointer. Its target keeps it until it ends, wherever it goes.
class Touch {
public:
    int id() const { return _id; }
    TouchPhase phase() const { return _phase; }
    bool isOver() const { return _phase == TouchPhase::Ended || _phase == TouchPhase::Cancelled; }
    int tapCount() const { return _tapCount; }
    double time() const { return _time; } // in seconds of the kernel's clock
    DisplayObject* target() const { return _target; }

    // In the coordinates of an object; without one, in those of the stage.
    Point position(const DisplayObject* space = nullptr) const { return in(space, _position); }
    Point previousPosition(const DisplayObject* space = nullptr) const { return in(space, _previous); }
    Point movement(const DisplayObject* space = nullptr) const { return position(space) - previousPosition(space); }

private:
    friend class Touches;
    friend class TouchEvent;
    static Point in(const DisplayObject* space, Point);

    int _id = 0;
    TouchPhase _phase = TouchPhase::Hover;
    int _tapCount = 0;
    double _time = 0;
    DisplayObject* _target = nullptr; // on the stage as long as it is there
    Point _position, _previous;
    bool _isClaimed = false; // it concerns nobody but its target
};

// Tells of all touches of the moment, also of those that stand still. When the pointer has left an object, that object hears
// one more event, in which it finds no hover over itself.
class TouchEvent : public Event {
public:
    explicit TouchEvent(std::span<const Touch> touches)
        : Event(EventType::Touch, {}, true)
        , _touches(touches)
    {
    }

    // Of an object means: on it or on anything in it. A claimed touch is only that of its target.
    std::vector<const Touch*> touches(const DisplayObject* of = nullptr, std::optional<TouchPhase> = {}) const;
    const Touch* touch(const DisplayObject* of = nullptr, std::optional<TouchPhase> = {}) const; // the first, or none

private:
    static bool isOf(const Touch&, const DisplayObject* of, std::optional<TouchPhase>);
    std::span<const Touch> _touches;
};

// The desktop's wheel, for the object under the pointer.
class WheelEvent : public Event {
public:
    WheelEvent(Point position, Point notches)
        : Event(EventType::Wheel, {}, true)
        , position(position)
        , notches(notches)
    {
    }
    const Point position; // on the stage
    const Point notches; // up and right count above 0
};

class KeyEvent : public Event {
public:
    explicit KeyEvent(const device::Key& key)
        : Event(key.isDown ? EventType::KeyDown : EventType::KeyUp)
        , code(key.code)
        , shift(key.shift)
        , ctrl(key.ctrl)
        , alt(key.alt)
        , repeat(key.repeat)
    {
    }
    const int code; // of the character on the key: 65 for A, 13 for Enter, 37 for the left arrow
    const bool shift, ctrl, alt;
    const bool repeat;
};

}
