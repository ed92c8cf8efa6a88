#include "app/Screen.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "kit/Button.h"
#include "time/MainLoop.h"
#include "view/BaseDialog2View.h"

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

// The dialog, lobby or game that it belongs to.
DisplayObject* viewOf(DisplayObject* object)
{
    DisplayObject* outermost = nullptr;
    for (; object; object = object->parent()) {
        if (dynamic_cast<view::BaseView*>(object))
            outermost = object;
    }
    return outermost;
}

// By what the player knows a button again. Empty for anything else.
std::string signOf(const DisplayObject* control)
{
    const auto* button = dynamic_cast<const kit::Button*>(control);
    return button ? button->name() + button->label() : "";
}

}

Screen::Screen()
{
    mainLoop().on(MainLoop::End, bind([this](const Frame& frame) {
        _lastFrame = frame.now;
        auto* there = stage() ? takerOf(stage()->hitTest(_at)) : nullptr;
        if (there != _shown.get())
            _shownSince = now();
        _shown = there;
    }));
}

DisplayObject* Screen::hitTest(Point point)
{
    DisplayObject* hit = Container::hitTest(point);
    return hit || !isOpenTo(point) ? hit : this;
}

void Screen::touched(const display::TouchEvent& event)
{
    for (const display::Touch* touch : event.touches(this)) {
        Press& press = _presses[touch->id()];
        if (touch->phase() == display::TouchPhase::Began) {
            DisplayObject* control = takerOf(touch->target());
            DisplayObject* outermost = viewOf(control);
            press = {control, outermost, signOf(control), dynamic_cast<view::BaseDialog2View*>(outermost) != nullptr};
            if (isMeantForLast(*touch, press)) {
                stage()->claimTouch(touch->id(), nullptr);
                _lastIgnored = _lastFrame;
            }
        } else if (touch->phase() == display::TouchPhase::Ended) {
            _last = press;
            _shown = press.control;
            _at = touch->position();
            _time = touch->time();
        }
    }
}

bool Screen::isMeantForLast(const display::Touch& touch, const Press& press) const
{
    constexpr double inches = 0.15; // the most between two taps at the same place
    constexpr double doubleClick = 0.5, untilSeen = 1, untilMeant = 3, atOnce = 0.1; // seconds
    const Point way = touch.position() - _at;
    if (std::hypot(way.x, way.y) >= inches * stage()->pointsPerInch())
        return false;
    const DisplayObject* last = _last.control.get();
    if (press.control.get() == last || (last && takerOf(stage()->hitTest(_at)) == last)) // it is still there, or still nothing
        return false;
    // Its dialog took a while to close, so the player may have tapped on the button that was still shown.
    if (!press.isInDialog && _last.isInDialog && !_last.view && _shownSince - _time > atOnce)
        return _lastFrame - _time < untilSeen;
    // While a slow device opens or closes something, the player taps on the picture that is still shown.
    if (!press.isInDialog || press.view.get() == _last.view.get() || (!press.sign.empty() && press.sign == _last.sign))
        return _lastFrame - _time < doubleClick;
    const double since = _lastFrame - std::max(_time, _shownSince);
    return since < untilSeen || (since < untilMeant && _lastFrame - _lastIgnored < doubleClick);
}

}
