#include "display/DisplayObject.h"
#include "base/Log.h"
#include "display/Container.h"
#include "display/FilterPicture.h"
#include "display/Stage.h"
#include <numbers>

namespace display {

struct DisplayObject::Rare {
    Ref<Filter> filter;
    std::unique_ptr<FilterPicture> picture;
    Ref<DisplayObject> mask;
    std::vector<DisplayObject*> masked; // whose mask this is
};

DisplayObject::DisplayObject() = default;
DisplayObject::~DisplayObject() = default;

DisplayObject::Rare& DisplayObject::rare()
{
    if (!_rare)
        _rare = std::make_unique<Rare>();
    return *_rare;
}

void DisplayObject::disposing()
{
    removeFromParent();
    setFilter(nullptr);
    setMask(nullptr);
    if (_rare)
        for (DisplayObject* masked : std::exchange(_rare->masked, {}))
            masked->setMask(nullptr);
    _rare = nullptr;
    EventTarget::disposing();
}

void DisplayObject::changed()
{
    for (DisplayObject* object = this; object && object->_changedIn != nextPicture; object = object->_parent) {
        object->_changedIn = nextPicture;
        if (object->_rare)
            for (DisplayObject* masked : object->_rare->masked)
                masked->changed();
    }
}

// Properties

bool DisplayObject::change(double& member, double value, const char* property)
{
    if (!std::isfinite(value)) {
        log(Level::DEBUG, std::string("No number for ") + property);
        return false;
    }
    if (member == value)
        return false;
    member = value;
    changed();
    return true;
}

void DisplayObject::setX(double x)
{
    change(_x, x, "x");
}

void DisplayObject::setY(double y)
{
    change(_y, y, "y");
}

void DisplayObject::setPivotX(double x)
{
    change(_pivotX, x, "pivotX");
}

void DisplayObject::setPivotY(double y)
{
    change(_pivotY, y, "pivotY");
}

void DisplayObject::setScaleX(double scale)
{
    change(_scaleX, scale, "scaleX");
}

void DisplayObject::setScaleY(double scale)
{
    change(_scaleY, scale, "scaleY");
}

void DisplayObject::setRotation(double angle)
{
    constexpr double round = 2 * std::numbers::pi;
    if (angle > std::numbers::pi || angle <= -std::numbers::pi)
        angle -= round * std::ceil(angle / round - 0.5);
    if (!change(_rotation, angle, "rotation"))
        return;
    _sine = std::sin(angle);
    _cosine = std::cos(angle);
}

double DisplayObject::width() const
{
    return boundsThrough(placement()).width;
}

void DisplayObject::setWidth(double width)
{
    if (double own = boundsThrough({}).width; own > 0)
        setScaleX(std::copysign(width / own, _scaleX));
}

double DisplayObject::height() const
{
    return boundsThrough(placement()).height;
}

void DisplayObject::setHeight(double height)
{
    if (double own = boundsThrough({}).height; own > 0)
        setScaleY(std::copysign(height / own, _scaleY));
}

void DisplayObject::setAlpha(double alpha)
{
    change(_alpha, std::clamp(alpha, 0., 1.), "alpha");
}

void DisplayObject::setVisible(bool visible)
{
    if (visible == _visible)
        return;
    _visible = visible;
    changed();
}

void DisplayObject::setBlendMode(BlendMode mode)
{
    if (mode == _blendMode)
        return;
    _blendMode = mode;
    changed();
}

const Ref<Filter>& DisplayObject::filter() const
{
    static const Ref<Filter> none;
    return _rare ? _rare->filter : none;
}

void DisplayObject::setFilter(Ref<Filter> filter)
{
    if (filter == this->filter())
        return;
    if (const Ref<Filter>& old = this->filter())
        old->removeUser(*this);
    if (filter)
        filter->addUser(*this);
    rare().picture = nullptr;
    rare().filter = std::move(filter);
    changed();
}

std::unique_ptr<FilterPicture>& DisplayObject::filterPicture()
{
    return rare().picture;
}

const Ref<DisplayObject>& DisplayObject::mask() const
{
    static const Ref<DisplayObject> none;
    return _rare ? _rare->mask : none;
}

void DisplayObject::setMask(Ref<DisplayObject> mask)
{
    if (mask == this->mask())
        return;
    if (const Ref<DisplayObject>& old = this->mask()) {
        std::erase(old->rare().masked, this);
        old->changed();
    }
    if (mask) {
        mask->rare().masked.push_back(this);
        mask->changed();
    }
    rare().mask = std::move(mask);
    changed();
}

bool DisplayObject::isMask() const
{
    return _rare && !_rare->masked.empty();
}

// The tree

DisplayObject* DisplayObject::root() const
{
    const DisplayObject* object = this;
    while (object->_parent)
        object = object->_parent;
    return const_cast<DisplayObject*>(object);
}

Stage* DisplayObject::stage() const
{
    return _parent ? _parent->stage() : nullptr;
}

bool DisplayObject::isInside(const DisplayObject& ancestor) const
{
    const DisplayObject* object = this;
    while (object && object != &ancestor)
        object = object->_parent;
    return object;
}

void DisplayObject::removeFromParent(bool dispose)
{
    if (_parent)
        _parent->removeChild(*this, dispose);
}

// Places

Transform DisplayObject::placement() const
{
    double a = _scaleX * _cosine, b = _scaleX * _sine, c = -_scaleY * _sine, d = _scaleY * _cosine;
    return {a, b, c, d, _x - a * _pivotX - c * _pivotY, _y - b * _pivotX - d * _pivotY};
}

Transform DisplayObject::transformTo(const DisplayObject* space) const
{
    Transform up, down;
    const DisplayObject* common = this;
    while (common->_parent && !(space && space->isInside(*common))) {
        up = up * common->placement();
        common = common->_parent;
    }
    for (const DisplayObject* object = space; object && object != common; object = object->_parent)
        down = down * object->placement();
    return up * down.inverse().value_or(Transform::scaled(0, 0));
}

Point DisplayObject::toStage(Point point) const
{
    return transformTo(nullptr).apply(point);
}

Point DisplayObject::fromStage(Point point) const
{
    return transformTo(nullptr).inverse().value_or(Transform()).apply(point);
}

Rect DisplayObject::bounds(const DisplayObject* space) const
{
    return boundsThrough(transformTo(space));
}

Rect DisplayObject::boundsThrough(const Transform& transform) const
{
    return transform.boundsOf({});
}

DisplayObject* DisplayObject::hitTest(Point local)
{
    return _visible && _touchable && boundsThrough({}).contains(local) ? this : nullptr;
}

bool DisplayObject::covers(Point local) const
{
    return boundsThrough({}).contains(local);
}

void DisplayObject::describe(Describe<DisplayObject>&) { }

}
