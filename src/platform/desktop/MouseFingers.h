#pragma once
#include "base/Geometry.h"
#include "device/Forward.h"
#include <optional>

namespace device {

enum class TouchPhase;

// Simulates fingers with a mouse. The left button is one finger, and two that pinch and turn when it is dragged with Ctrl. The
// right button is two fingers, the middle one three, with Shift four; these only count for gestures.
class MouseFingers {
public:
    enum Button { Left, Middle, Right };

    explicit MouseFingers(Input& input)
        : _input(input)
    {
    }
    void move(Point);
    void press(Button, Point, bool shift, bool ctrl); // no effect while another button is down
    void release(Button, Point);
    void leave();
    void cancel();

private:
    Point place(int finger, Point pointer) const;
    void touchAll(TouchPhase, Point pointer);
    bool awaitsPinch(Point pointer);

    Input& _input;
    std::optional<Button> _down;
    int _first = 0, _count = 0;
    std::optional<Point> _pivot; // of a pinch: the second finger is mirrored about it
};

}
