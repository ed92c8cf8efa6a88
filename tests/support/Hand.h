#pragma once
#include "desktop/MouseFingers.h"
#include "device/Input.h"
#include <functional>
#include <string_view>

namespace display {
class DisplayObject;
}

struct KeyHeld {
    bool shift = false, ctrl = false, alt = false;
};

struct Drag {
    int frames = 10;
    int fingers = 1;
    bool pinches = false; // with a second finger, mirrored around the point 60 pixels to the left of the first
};

// Sends input as a player with mouse and keyboard would. Each call runs some frames, so that the game has handled the input when
// it returns.
class Hand {
public:
    Hand(device::Input&, std::function<void()> frame);

    void tap(Point, int fingers = 1); // one to four fingers, which the desktop's mouse buttons stand for
    void tap(const display::DisplayObject*); // in its middle
    // The window's pixel that shows a place of the object: {0, 0} is its upper left corner, {1, 1} the lower right one.
    static Point pixel(const display::DisplayObject&, Point place = {0.5, 0.5});
    void drag(Point from, Point to, Drag = {});
    void move(Point); // hovers, or drags what was pressed
    void press(Point, int fingers = 1, bool pinches = false); // until release()
    void release(Point);

    void turnWheel(Point at, Point notches); // up and right count above 0

    void key(int code, KeyHeld = {});
    void type(std::string_view); // keys and what they write

private:
    device::Input& _input;
    device::MouseFingers _mouse;
    std::function<void()> _frame;
    device::MouseFingers::Button _button = device::MouseFingers::Left;
};
