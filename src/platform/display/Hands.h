#pragma once
#include "base/Geometry.h"
#include <vector>

namespace device {
struct Finger;
struct Key;
}

namespace display {

class Stage;

// Leads the player's hands to one of two stages: the top one wherever something of it lies, else the game's below. A finger
// stays with the stage on which it began. All places come in pixels of the window, which are the top stage's points.
class Hands {
public:
    Hands(Stage& game, Stage& top)
        : _game(game)
        , _top(top)
    {
    }

    void setViewport(const Rect& pixels) { _viewport = pixels; } // where the game's stage shows
    void touch(const std::vector<device::Finger>&);
    void turnWheel(Point at, Point notches);
    void press(const device::Key&); // whoever waits for keys on the top stage takes them all

private:
    bool isOnTop(Point) const;
    Point inGame(Point) const;

    Stage& _game;
    Stage& _top;
    Rect _viewport;
    std::vector<int> _onTop; // fingers that began there
};

}
