#include "ui/ScreenShaker.h"
#include "base/KernelParts.h"
#include "base/Random.h"
#include "display/DisplayObject.h"

namespace util {

void ScreenShaker::intialize(display::DisplayObject& object, double magnitude, double violence)
{
    if (_displayObject != &object) {
        reset();
        _displayObject = &object;
        _origX = object.x();
        _origY = object.y();
    }
    _magnitude = magnitude;
    _violence = _timeTillNextShake = violence;
}

void ScreenShaker::reset()
{
    if (_displayObject) {
        _displayObject->setX(_origX);
        _displayObject->setY(_origY);
    }
    _displayObject = nullptr;
}

void ScreenShaker::advanceTime(double seconds)
{
    _timeTillNextShake -= seconds;
    if (!_displayObject || _timeTillNextShake > timeSlack)
        return;
    Random& random = KernelParts::current().random;
    _displayObject->setX(_origX + (random.uniform() - 0.5) * _magnitude);
    _displayObject->setY(_origY + (random.uniform() - 0.5) * _magnitude);
    _timeTillNextShake += _violence;
}

}
