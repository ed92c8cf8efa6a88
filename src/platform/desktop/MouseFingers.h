#pragma once
#include "base/Geometry.h"
#include "device/Forward.h"
#include <optional>

namespace device {

enum class TouchPhase;

// Plays the fingers of a hand with a mouse: the left button is one finger, with Ctrl two that pinch and turn. The right
// button stands for two fingers, the middle one for three, with Shift for four; these reach gestures only.
class MouseFingers {
public:
    enum Button { Left, Middle, Right };

    explicit MouseFingers(Input& input)
        : _input(input)
    {
    }
    void move(Point);
    void press(Button, Point, bool shift, bool ctrl); // while another button is down nothing happens
    void release(Button, Point);
    void leave();
    void cancel();

private:
    Point place(int finger, Point pointer) const;
    void touchAll(TouchPhase, Point pointer);

    Input& _input;
    std::optional<Button> _down;
    int _first = 0, _count = 0;
    std::optional<Point> _pivot; // of a pinch: the second finger is mirrored about it
};

}
