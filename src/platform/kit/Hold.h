#pragma once
#include "display/Touch.h"

namespace kit {

class Control;

// The one finger that a control follows from its beginning to its end; others are ignored meanwhile.
class Hold {
public:
    // That finger, or one that begins on the control now and is held from here on; none when the event tells nothing of it.
    const display::Touch* follow(const display::TouchEvent&, const Control& owner);
    bool isHeld() const { return _finger >= 0; }
    int finger() const { return _finger; }
    void drop() { _finger = -1; }

private:
    int _finger = -1;
};

}
