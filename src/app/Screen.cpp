#include "app/Screen.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "kit/Button.h"
#include "time/MainLoop.h"
#include "view/BaseView.h"

namespace app {

using display::DisplayObject;

namespace {

// The control or view that handles a touch of this object.
DisplayObject* takerOf(DisplayObject* object)
{
    while (object && !dynamic_cast<kit::Button*>(object) && !object->hasListeners(display::EventType::Touch)
        && !dynamic_cast<view::BaseView*>(object))
        object = object->parent();
    return object;
}

}

Screen::Screen()
{
    mainLoop().on(MainLoop::End, bind([this](const Frame& frame) { _lastFrame = frame.now; }));
}

void Screen::touched(const display::TouchEvent& event)
{
    for (const display::Touch* touch : event.touches(this)) {
        Weak<DisplayObject>& pressed = _pressed[touch->id()];
        if (touch->phase() == display::TouchPhase::Began) {
            pressed = takerOf(touch->target());
            const auto isThere
                = [&] { return pressed.get() == _tapped.get() || takerOf(stage()->hitTest(_at)) == _tapped.get(); };
            if (isSecondTap(*touch) && !isThere()) // what got the first tap has gone
                stage()->claimTouch(touch->id(), nullptr);
        } else if (touch->phase() == display::TouchPhase::Ended) {
            _tapped = pressed;
            _at = touch->position();
            _time = touch->time();
        }
    }
}

bool Screen::isSecondTap(const display::Touch& touch) const
{
    constexpr double seconds = 0.5, inches = 0.15; // the most between two taps
    const Point way = touch.position() - _at;
    // While a slow device opens or closes something, the player taps on the picture that is still shown.
    return _lastFrame - _time < seconds && std::hypot(way.x, way.y) < inches * stage()->pointsPerInch();
}

}
