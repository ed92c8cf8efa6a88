#include "kit/Hold.h"
#include "kit/Control.h"

namespace kit {

const display::Touch* Hold::follow(const display::TouchEvent& event, const Control& owner)
{
    if (!isHeld()) {
        const display::Touch* began = event.touch(&owner, display::TouchPhase::Began);
        if (began)
            _finger = began->id();
        return began;
    }
    for (const display::Touch* touch : event.touches(&owner)) {
        if (touch->id() != _finger || touch->phase() == display::TouchPhase::Hover)
            continue;
        if (touch->isOver())
            drop();
        return touch;
    }
    return nullptr;
}

}
