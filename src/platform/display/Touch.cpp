#include "display/Touch.h"
#include "display/DisplayObject.h"

namespace display {

Point Touch::in(const DisplayObject* space, Point point)
{
    return space ? space->fromStage(point) : point;
}

bool TouchEvent::isOf(const Touch& touch, const DisplayObject* of, std::optional<TouchPhase> phase)
{
    if (phase && touch._phase != *phase)
        return false;
    if (!of || touch._target == of)
        return true;
    return touch._target && !touch._isClaimed && touch._target->isInside(*of);
}

std::vector<const Touch*> TouchEvent::touches(const DisplayObject* of, std::optional<TouchPhase> phase) const
{
    std::vector<const Touch*> found;
    for (const Touch& touch : _touches) {
        if (isOf(touch, of, phase))
            found.push_back(&touch);
    }
    return found;
}

const Touch* TouchEvent::touch(const DisplayObject* of, std::optional<TouchPhase> phase) const
{
    auto found = std::find_if(_touches.begin(), _touches.end(), [&](const Touch& touch) { return isOf(touch, of, phase); });
    return found == _touches.end() ? nullptr : &*found;
}

bool TouchEvent::isTap() const
{
    const DisplayObject* object = currentTarget();
    const Touch* ended = touch(object, TouchPhase::Ended);
    return ended && object->bounds(object).contains(ended->position(object));
}

}
