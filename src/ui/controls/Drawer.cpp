#include "ui/controls/Drawer.h"
#include "display/Container.h"
#include "display/Touch.h"
#include "time/Timeline.h"

namespace ui::controls {

using display::TouchPhase;

Drawer::Drawer(Ref<display::DisplayObject> handle, Ref<display::DisplayObject> content, Side side)
    : _side(side)
    , _handle{std::move(handle), 0, 0}
    , _content{std::move(content), 0, 0}
{
    _handle.open = place(_handle);
    if (_side == SIDE_TOP || _side == SIDE_LEFT) {
        _content.closed = -_handle.open;
    } else {
        auto length = [this](const display::DisplayObject& object) { return isUpright() ? object.height() : object.width(); };
        const double end = length(*_handle.object->parent());
        _handle.closed = end - length(*_handle.object);
        _content.closed = place(_content) + _handle.closed - _handle.open;
        _content.open = end - length(*_content.object);
    }
    _handle.object->setTouchable(true);
    listen(*_handle.object, display::EventType::Touch, &Drawer::touched);
    reset();
}

void Drawer::disposing()
{
    stop();
    for (BaseSignal* signal : {&onOpenStart, &onOpenEnd, &onCloseStart, &onCloseEnd})
        signal->removeAll();
    _handle.object = _content.object = nullptr;
}

void Drawer::move(const Slide& slide, double place) const
{
    if (isUpright())
        slide.object->setY(place);
    else
        slide.object->setX(place);
}

void Drawer::touched(const display::TouchEvent& event)
{
    const display::Touch* touch = event.touch(_handle.object.get());
    if (!touch)
        return;
    const Point at = touch->position(_handle.object->parent());
    if (touch->phase() == TouchPhase::Began) {
        stop();
        _touchedAt = at;
        for (Slide* slide : {&_handle, &_content})
            slide->grabbedAt = place(*slide);
        turn(_state == STATE_OPEN ? STATE_CLOSE : STATE_OPEN);
    } else if (touch->phase() == TouchPhase::Moved) {
        for (const Slide* slide : {&_handle, &_content}) {
            const auto [first, last] = std::minmax(slide->closed, slide->open);
            move(*slide, std::clamp(slide->grabbedAt + along(at - _touchedAt), first, last));
        }
    } else if (touch->isOver()) {
        slideOn();
    }
}

void Drawer::turn(State state)
{
    _state = state;
    (state == STATE_OPEN ? onOpenStart : onCloseStart).dispatch();
}

// The whole distance takes a second.
void Drawer::slideOn()
{
    stop();
    const double way = std::abs(_handle.open - _handle.closed), rest = std::abs(target(_handle) - place(_handle));
    const double seconds = way > 0 ? rest / way : 0;
    if (seconds == 0)
        return arrive();
    const char* property = isUpright() ? "y" : "x";
    _movement = Timeline::make();
    for (const Slide* slide : {&_handle, &_content})
        _movement->insert(Tween::to(*slide->object, seconds, {{property, target(*slide)}}), 0);
    _movement->onComplete = bind([this](Animation&) { arrive(); });
}

void Drawer::arrive()
{
    _movement = nullptr;
    for (const Slide* slide : {&_handle, &_content})
        move(*slide, target(*slide));
    (_state == STATE_OPEN ? onOpenEnd : onCloseEnd).dispatch();
}

void Drawer::stop()
{
    if (const Ref<Timeline> movement = std::exchange(_movement, nullptr))
        movement->kill();
}

void Drawer::reset(State state)
{
    if (const Ref<Timeline> movement = std::exchange(_movement, nullptr))
        movement->complete();
    if (state == _state)
        return;
    turn(state);
    if (!isDisposed()) // listeners may dispose of it
        arrive();
}

}
