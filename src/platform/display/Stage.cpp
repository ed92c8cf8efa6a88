#include "display/Stage.h"
#include "base/Error.h"
#include "display/Errors.h"
#include "display/Gestures.h"
#include "display/Sprite3D.h"
#include "display/Touches.h"
#include "reflect/Describe.h"
#include <glm/matrix.hpp>
#include <numbers>

namespace display {

Stage::Stage()
    : _touches(std::make_unique<Touches>(*this))
    , _gestures(std::make_unique<Gestures>(*this))
{
}

Stage::~Stage() = default;

void Stage::disposing()
{
    Errors errors;
    errors.guard([&] { removeChildren(0, -1, true); });
    errors.reportAll();
    Container::disposing();
}

void Stage::setSize(Size size)
{
    if (size == _size || !(size.width > 0 && size.height > 0 && std::isfinite(size.width) && std::isfinite(size.height)))
        return;
    _size = size;
    changed();
}

void Stage::setColor(Color color)
{
    if (color == _color)
        return;
    _color = color;
    changed();
}

void Stage::setFieldOfView(double angle)
{
    if (angle == _fieldOfView || !(angle > 0 && angle < std::numbers::pi))
        return;
    _fieldOfView = angle;
    changed();
}

void Stage::setProjectionOffset(Point offset)
{
    if (offset == _projectionOffset || !std::isfinite(offset.x) || !std::isfinite(offset.y))
        return;
    _projectionOffset = offset;
    changed();
}

glm::dvec3 Stage::cameraPosition(const DisplayObject* space) const
{
    double distance = _size.width / (2 * std::tan(_fieldOfView / 2));
    glm::dvec4 eye(_size.width / 2 + _projectionOffset.x, _size.height / 2 + _projectionOffset.y, -distance, 1);
    return space ? glm::inverse(Sprite3D::modelMatrixOf(*space)) * eye : eye;
}

DisplayObject* Stage::hitTest(Point point)
{
    DisplayObject* hit = Container::hitTest(point);
    return hit ? hit : this;
}

void Stage::watch(Entry entry, Callback<DisplayObject&> enter, Callback<DisplayObject&> leave)
{
    _door.watch(entry, std::move(enter), std::move(leave));
}

// Input

void Stage::touch(const std::vector<device::Finger>& fingers)
{
    _touches->take(fingers);
}

bool Stage::claimTouch(int id, DisplayObject* by)
{
    return _touches->claim(id, by);
}

bool Stage::wantsHandPointer() const
{
    const DisplayObject* object = _touches->hovered();
    while (object && !object->useHandCursor())
        object = object->parent();
    return object;
}

void Stage::turnWheel(Point at, Point notches)
{
    std::vector<Ref<DisplayObject>> way;
    for (DisplayObject* object = hitTest(at); object; object = object->parent())
        way.emplace_back(object);
    WheelEvent event(at, notches);
    event._target = way.front().get();
    const uint64_t moment = EventTarget::moment();
    for (const Ref<DisplayObject>& object : way) {
        if (!object->isDisposed())
            object->wheeled(event);
        if (!event._isStoppedNow)
            object->hear(event, moment);
        if (event._isStopped)
            break;
    }
}

void Stage::press(const device::Key& key)
{
    KeyEvent event(key);
    Ref<DisplayObject> first = _keyTarget.get();
    if (first && first->stage() != this)
        first = nullptr;
    if (key.isDown)
        _gestures->press(key, bool(first));
    if (first)
        first->keyed(event);
    dispatch(event);
    if (!key.isDown)
        _gestures->release(key);
}

// Time

void Stage::addFrameListener(DisplayObject& object)
{
    if (std::find(_frameListeners.begin(), _frameListeners.end(), &object) == _frameListeners.end())
        _frameListeners.push_back(&object);
}

void Stage::enterFrame(double seconds)
{
    std::erase_if(_frameListeners, [&](const Weak<DisplayObject>& object) {
        return !object || object->stage() != this || !object->hasListeners(EventType::EnterFrame);
    });
    for (size_t i = 0, end = _frameListeners.size(); i < end; ++i) {
        Ref<DisplayObject> object = _frameListeners[i].get();
        if (!object || object->stage() != this)
            continue;
        try {
            object->dispatch(EventType::EnterFrame, seconds);
        } catch (...) {
            report(std::current_exception(), "enterFrame");
        }
    }
}

void Stage::describe(Describe<Stage>& c)
{
    using T = Stage;
    c.base<Container>();
    c.readOnly<&T::width>();
    c.readOnly<&T::height>();
    c.property<&T::color, &T::setColor>();
    c.property<&T::fieldOfView, &T::setFieldOfView>();
}

}
