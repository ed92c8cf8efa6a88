#pragma once
#include "device/Input.h"
#include "display/Events.h"
#include <optional>
#include <span>

namespace display {

using device::TouchPhase;

// A finger or the mouse pointer. Once it is down, its target stays the same wherever it moves, unless that leaves the stage or
// another object claims the touch.
class Touch {
public:
    int id() const { return _id; }
    TouchPhase phase() const { return _phase; }
    bool isOver() const { return _phase == TouchPhase::Ended || _phase == TouchPhase::Cancelled; }
    int tapCount() const { return _tapCount; }
    double time() const { return _time; } // in seconds of the kernel's clock
    DisplayObject* target() const { return _target; }

    // In the coordinates of `space`; without it, in those of the stage.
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
    DisplayObject* _target = nullptr; // on the stage, or null
    Point _position, _previous;
    bool _isClaimed = false; // only its target gets it
};

// Contains all present touches, also those that don't move. When the mouse pointer leaves an object, that object gets one more
// event, which has no hover touch on it.
class TouchEvent : public Event {
public:
    explicit TouchEvent(std::span<const Touch> touches)
        : Event(EventType::Touch, {}, true)
        , _touches(touches)
    {
    }

    // With `of`: only touches on that object or its children. A claimed touch only counts for its target.
    std::vector<const Touch*> touches(const DisplayObject* of = nullptr, std::optional<TouchPhase> = {}) const;
    const Touch* touch(const DisplayObject* of = nullptr, std::optional<TouchPhase> = {}) const; // the first one, or null
    bool isTap() const; // a touch on currentTarget() ends, and the finger hasn't slid off

private:
    static bool isOf(const Touch&, const DisplayObject* of, std::optional<TouchPhase>);
    std::span<const Touch> _touches;
};

// A listener that calls the function when a touch on the object ends, wherever the finger is then:
// listen(*area, EventType::Touch, atTouchEnd([this] { close(); }))
template <class F> auto atTouchEnd(F function)
{
    return [function = std::move(function)](const TouchEvent& event) mutable {
        if (event.touch(event.currentTarget(), TouchPhase::Ended))
            function();
    };
}

// The same, but only if the finger is still on the object: for choices that can't be taken back.
template <class F> auto atTap(F function)
{
    return [function = std::move(function)](const TouchEvent& event) mutable {
        if (event.isTap())
            function();
    };
}

// The mouse wheel, sent to the object below the pointer.
class WheelEvent : public Event {
public:
    WheelEvent(Point position, Point notches)
        : Event(EventType::Wheel, {}, true)
        , position(position)
        , notches(notches)
    {
    }
    const Point position; // on the stage
    const Point notches; // up and right are positive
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
    const int code; // see device::Key
    const bool shift, ctrl, alt;
    const bool repeat;
};

}
