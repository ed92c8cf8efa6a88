#pragma once
#include "display/Container.h"
#include "display/Forward.h"
#include <map>

namespace app {

// Contains the whole game. The second tap of a double click is only for the control or view that got the first one. It must not
// press what has just come there, or what a closed dialog had covered.
class Screen : public display::Container {
public:
    Screen();

private:
    void touched(const display::TouchEvent&) override;
    bool isSecondTap(const display::Touch&) const;

    std::map<int, Weak<display::DisplayObject>> _pressed; // by each finger
    Weak<display::DisplayObject> _tapped;
    Point _at; // of the last tap
    double _time = -1, _lastFrame = 0;
};

}
