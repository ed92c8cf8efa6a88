#pragma once
#include "base/Object.h"
#include "time/FrameClock.h"

namespace display {
class DisplayObject;
}

namespace util {

// Shakes an object around its position, as long as the shaker is on a clock.
class ScreenShaker : public Animatable {
public:
    // magnitude in points, violence in seconds between two positions. An object that is already shaking keeps its original
    // position.
    void intialize(display::DisplayObject&, double magnitude, double violence);
    void reset(); // moves the object back to its position
    void advanceTime(double seconds) override;

private:
    Weak<display::DisplayObject> _displayObject;
    double _origX = 0, _origY = 0;
    double _magnitude = 0, _violence = 0, _timeTillNextShake = 0;
};

}
