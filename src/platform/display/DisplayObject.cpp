#include "display/DisplayObject.h"
#include "base/Log.h"
#include "display/Container.h"
#include "display/Errors.h"
#include "display/FilterPicture.h"
#include "display/Filters.h"
#include "display/Stage.h"
#include "reflect/Describe.h"
#include <numbers>
#include <set>

namespace display {

namespace {

constexpr double pi = std::numbers::pi;

// Logs each property only once: a broken tween would fill the log.
void logNoNumber(const char* property)
{
    static std::set<std::string_view> told;
    if (told.insert(property).second)
        log(Level::DEBUG, std::string(property) + " was set to no number and keeps its value");
}

const DisplayObject* commonAncestor(const DisplayObject* a, const DisplayObject* b)
{
    auto depth = [](const DisplayObject* object) {
        int levels = 0;
        for (; object; object = object->parent())
            ++levels;
        return levels;
    };
    for (int surplus = depth(a) - depth(b); surplus != 0; surplus += surplus > 0 ? -1 : 1)
        (surplus > 0 ? a : b) = (surplus > 0 ? a : b)->parent();
    while (a != b)
        a = a->parent(), b = b->parent();
    return a;
}

Transform placementIn(const DisplayObject* object, const DisplayObject* ancestor)
{
    Transform whole;
    for (; object != ancestor; object = object->parent())
        whole = whole * object->placement();
    return whole;
}

}

struct DisplayObject::Rare {
    Ref<Filter> filter;
    std::unique_ptr<FilterPicture> filterPicture;
    Ref<DisplayObject> mask;
    std::vector<DisplayObject*> masked; // the objects that use this one as mask
};

uint32_t DisplayObject::nextPicture = 1;

DisplayObject::DisplayObject() = default;
DisplayObject::~DisplayObject() = default;

void DisplayObject::disposing()
{
    leaveParent();
    setMask(nullptr);
    setFilter(nullptr);
    while (isMask())
        _rare->masked.back()->setMask(nullptr);
    _rare = nullptr;
    EventTarget::disposing();
}

bool DisplayObject::change(double& member, double value, const char* property)
{
    if (!std::isfinite(value)) {
        logNoNumber(property);
        return false;
    }
    if (value == member || isDisposed())
        return false;
    member = value;
    return true;
}

void DisplayObject::setX(double x)
{
    if (change(_x, x, "x"))
        moved();
}

void DisplayObject::setY(double y)
{
    if (change(_y, y, "y"))
        moved();
}

void DisplayObject::setPivotX(double x)
{
    if (change(_pivotX, x, "pivotX"))
        moved();
}

void DisplayObject::setPivotY(double y)
{
    if (change(_pivotY, y, "pivotY"))
        moved();
}

void DisplayObject::setScaleX(double scale)
{
    if (change(_scaleX, scale, "scaleX"))
        moved();
}

void DisplayObject::setScaleY(double scale)
{
    if (change(_scaleY, scale, "scaleY"))
        moved();
}

void DisplayObject::setRotation(double angle)
{
    if (std::isfinite(angle) && (angle > pi || angle <= -pi)) {
        angle = std::remainder(angle, 2 * pi);
        if (angle <= -pi)
            angle = pi;
    }
    if (!change(_rotation, angle, "rotation"))
        return;
    // Corners are drawn as floats, so these are exact enough, in half the time. Quarter turns are exact: boxes stay upright.
    auto exact = [](float value) { return std::abs(value) < 1e-7f ? 0 : value; };
    _sine = exact(std::sin(float(angle)));
    _cosine = exact(std::cos(float(angle)));
    moved();
}

double DisplayObject::width() const
{
    return boundsThrough(placement()).width;
}

double DisplayObject::height() const
{
    return boundsThrough(placement()).height;
}

// copysign also sees the sign of -0: a mirrored object that was shrunk to nothing stays mirrored.
void DisplayObject::setWidth(double width)
{
    double own = boundsThrough({}).width;
    if (own > 0)
        setScaleX(std::copysign(width / own, _scaleX));
}

void DisplayObject::setHeight(double height)
{
    double own = boundsThrough({}).height;
    if (own > 0)
        setScaleY(std::copysign(height / own, _scaleY));
}

void DisplayObject::setAlpha(double alpha)
{
    if (change(_alpha, std::isfinite(alpha) ? std::clamp(alpha, 0., 1.) : alpha, "alpha"))
        moved();
}

void DisplayObject::setVisible(bool visible)
{
    if (visible == _visible || isDisposed())
        return;
    _visible = visible;
    moved();
}

void DisplayObject::setBlendMode(BlendMode mode)
{
    if (mode == _blendMode || isDisposed())
        return;
    _blendMode = mode;
    moved();
}

// Filter and mask

DisplayObject::Rare& DisplayObject::rare()
{
    if (!_rare)
        _rare = std::make_unique<Rare>();
    return *_rare;
}

void DisplayObject::dropIfPlain()
{
    if (_rare && !_rare->filter && !_rare->mask && _rare->masked.empty())
        _rare = nullptr;
}

const Ref<Filter>& DisplayObject::filter() const
{
    static const Ref<Filter> none;
    return _rare ? _rare->filter : none;
}

void DisplayObject::setFilter(Ref<Filter> filter)
{
    if (filter == this->filter() || (filter && isDisposed()))
        return;
    if (_rare && _rare->filter)
        _rare->filter->removeUser(*this);
    if (filter)
        filter->addUser(*this);
    rare().filter = std::move(filter);
    _rare->filterPicture = nullptr;
    dropIfPlain();
    moved();
}

std::unique_ptr<FilterPicture>& DisplayObject::filterPicture()
{
    return rare().filterPicture;
}

const Ref<DisplayObject>& DisplayObject::mask() const
{
    static const Ref<DisplayObject> none;
    return _rare ? _rare->mask : none;
}

void DisplayObject::setMask(Ref<DisplayObject> mask)
{
    if (mask == this->mask() || (mask && (isDisposed() || mask->isDisposed())))
        return;
    for (const DisplayObject* shape = mask.get(); shape; shape = shape->mask().get()) {
        if (shape == this)
            throw std::invalid_argument("an object is to be its own mask");
    }
    if (_rare && _rare->mask) {
        DisplayObject& old = *_rare->mask;
        std::erase(old._rare->masked, this);
        old.dropIfPlain();
        old.moved(); // it is drawn again at its place in the tree
    }
    if (mask) {
        mask->rare().masked.push_back(this);
        mask->moved();
    }
    rare().mask = std::move(mask);
    dropIfPlain();
    changed();
}

bool DisplayObject::isMask() const
{
    return _rare && !_rare->masked.empty();
}

// The tree

DisplayObject* DisplayObject::root() const
{
    const DisplayObject* top = this;
    while (top->_parent)
        top = top->_parent;
    return const_cast<DisplayObject*>(top);
}

Stage* DisplayObject::stage() const
{
    DisplayObject* top = root();
    return top == this ? nullptr : top->stage();
}

int DisplayObject::levels() const
{
    int below = 0;
    for (const Ref<DisplayObject>& child : content())
        below = std::max(below, child->levels());
    return below + 1;
}

bool DisplayObject::enteredStage() const
{
    const DisplayObject* top = this;
    while (top->_parent && !top->_isLeaving)
        top = top->_parent;
    return !top->_parent && top->stage() == top;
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
    else if (dispose && stage() != this)
        this->dispose();
}

// Also works while the object is being removed already.
void DisplayObject::leaveParent()
{
    Errors errors;
    if (_parent)
        _parent->letGo(*this, errors);
    errors.reportAll();
}

void DisplayObject::listened(EventType type)
{
    if (type == EventType::EnterFrame) {
        if (Stage* stage = this->stage())
            stage->addFrameListener(*this);
    }
}

// Changes

void DisplayObject::changed()
{
    // An object that has this number already has marked its parents too.
    for (DisplayObject* object = this; object && object->_changedIn != nextPicture; object = object->_parent) {
        object->_changedIn = nextPicture;
        object->tellMasked();
    }
}

void DisplayObject::moved()
{
    if (_parent)
        _parent->changed();
    tellMasked();
}

void DisplayObject::tellMasked() const
{
    if (!_rare)
        return;
    for (DisplayObject* object : _rare->masked)
        object->changed();
}

// Coordinates

Transform DisplayObject::placement() const
{
    double a = _scaleX * _cosine, b = _scaleX * _sine, c = -_scaleY * _sine, d = _scaleY * _cosine;
    return {a, b, c, d, _x - _pivotX * a - _pivotY * c, _y - _pivotX * b - _pivotY * d};
}

Point DisplayObject::fromParent(Point point) const
{
    if (_scaleX == 0 || _scaleY == 0)
        return Transform::nowhere().find(point);
    double x = point.x - _x, y = point.y - _y;
    return {(x * _cosine + y * _sine) / _scaleX + _pivotX, (y * _cosine - x * _sine) / _scaleY + _pivotY};
}

Transform DisplayObject::transformTo(const DisplayObject* space) const
{
    const DisplayObject* common = space ? commonAncestor(this, space) : nullptr;
    Transform up = placementIn(this, common);
    if (common == space)
        return up;
    std::optional<Transform> down = placementIn(space, common).inverse();
    return down ? up * *down : Transform::nowhere();
}

Rect DisplayObject::bounds(const DisplayObject* space) const
{
    return space == this ? boundsThrough({}) : boundsThrough(transformTo(space));
}

Point DisplayObject::toStage(Point point) const
{
    return transformTo(root()).find(point);
}

Point DisplayObject::fromStage(Point point) const
{
    return root()->transformTo(this).find(point);
}

Rect DisplayObject::boundsThrough(const Transform& transform) const
{
    return transform.boundsOf({});
}

DisplayObject* DisplayObject::hitTest(Point local)
{
    return isOpenTo(local) && boundsThrough({}).contains(local) ? this : nullptr;
}

bool DisplayObject::isOpenTo(Point local) const
{
    if (!visible() || !_touchable || isDisposed() || std::isnan(local.x))
        return false;
    if (!_rare) [[likely]]
        return true;
    if (isMask() && _parent)
        return false;
    const DisplayObject* mask = _rare->mask.get();
    if (!mask)
        return true;
    return mask->covers(mask->_parent ? transformTo(mask).find(local) : mask->fromParent(local));
}

bool DisplayObject::covers(Point local) const
{
    return boundsThrough({}).contains(local);
}

void DisplayObject::describe(Describe<DisplayObject>& c)
{
    using T = DisplayObject;
    c.property<&T::name, &T::setName>();
    c.property<&T::x, &T::setX>();
    c.property<&T::y, &T::setY>();
    c.property<&T::pivotX, &T::setPivotX>();
    c.property<&T::pivotY, &T::setPivotY>();
    c.property<&T::scaleX, &T::setScaleX>();
    c.property<&T::scaleY, &T::setScaleY>();
    c.property<&T::rotation, &T::setRotation>();
    c.property<&T::width, &T::setWidth>();
    c.property<&T::height, &T::setHeight>();
    c.property<&T::alpha, &T::setAlpha>();
    c.property<&T::visible, &T::setVisible>();
    c.property<&T::touchable, &T::setTouchable>();
    c.property<&T::useHandCursor, &T::setUseHandCursor>();
    c.property(
        "blendMode", [](const T& object) { return std::string(nameOf(object.blendMode())); },
        [](T& object, std::string_view name) { object.setBlendMode(blendModeNamed(name)); });
    c.property<&T::filter, &T::setFilter>();
    c.property<&T::mask, &T::setMask>();
    c.readOnly<&T::parent>();
    c.readOnly<&T::root>();
    c.readOnly<&T::stage>();
    c.operation<&T::removeFromParent>();
}

}
