#pragma once
#include "base/Geometry.h"
#include <vector>

namespace device {
struct Finger;
struct Key;
}

namespace display {

class Stage;

// Passes touches, wheel and keys on to one of two stages: to the top one where it has an object, otherwise to the game's. A
// finger stays with the stage on which it began. Positions are in pixels of the window, which are the points of the top stage.
class Hands {
public:
    Hands(Stage& game, Stage& top)
        : _game(game)
        , _top(top)
    {
    }

    void setViewport(const Rect& pixels) { _viewport = pixels; } // the area of the game's stage
    void touch(const std::vector<device::Finger>&);
    void turnWheel(Point at, Point notches);
    void press(const device::Key&); // if the top stage has a key target, it gets all keys

private:
    bool isOnTop(Point) const;
    Point inGame(Point) const;

    Stage& _game;
    Stage& _top;
    Rect _viewport;
    std::vector<int> _onTop; // fingers that began on the top stage
};

}
