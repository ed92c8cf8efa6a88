#pragma once
#include "display/Touch.h"

namespace kit {

class Control;

// Follows one finger on a control from its beginning to its end. All other fingers are ignored meanwhile.
class Hold {
public:
    // The followed finger, or null if the event doesn't concern it. Without one, it begins to follow a finger that is put on the
    // control.
    const display::Touch* follow(const display::TouchEvent&, const Control& owner);
    bool isHeld() const { return _finger >= 0; }
    int finger() const { return _finger; }
    void drop() { _finger = -1; }

private:
    int _finger = -1;
};

}
