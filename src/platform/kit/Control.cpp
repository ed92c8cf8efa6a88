#include "kit/Control.h"
#include "base/During.h"
#include "kit/Validation.h"
#include "reflect/Describe.h"

namespace kit {

namespace {

bool isLookingBeside = false; // a control asks what is beside it: margins don't count, but disabled controls do

// Whether something beside the control, or beside a group that contains it, takes the touches at this point.
template <class Takes> bool isOnNeighbour(const Control& control, Point local, Takes takes)
{
    const During looking(isLookingBeside, true);
    const display::DisplayObject* part = &control;
    while (const auto* group = dynamic_cast<const Control*>(part->parent())) {
        local = part->placement().find(local);
        for (int i = 0; i < group->numChildren(); ++i) {
            display::DisplayObject* other = group->childAt(i);
            display::DisplayObject* hit = other == part ? nullptr : other->hitTest(other->fromParent(local));
            while (hit && hit != group && !takes(*hit))
                hit = hit->parent();
            if (hit && hit != group)
                return true;
        }
        part = group;
    }
    return false;
}

}

Control::Control() = default;
Control::~Control() = default;

// Validation

void Control::invalidate(Dirty flags)
{
    _invalid = _invalid | flags;
    if (_validation)
        _validation->join(*this);
}

bool Control::isInvalid(Dirty flags) const
{
    return ((_isDrawing ? _drawn : _invalid) & flags) != Dirty::None;
}

void Control::clearInvalid(Dirty flags)
{
    _invalid = _invalid & ~flags;
    _drawn = _drawn & ~flags;
    if (_validation && _invalid == Dirty::None)
        _validation->leave(*this);
}

void Control::validate()
{
    if (_isDrawing || !_validation || _invalid == Dirty::None)
        return;
    struct Turn {
        explicit Turn(Control& control)
            : control(control)
        {
            control._validation->leave(control);
            control._drawn = std::exchange(control._invalid, Dirty::None);
            control._isDrawing = true;
        }
        ~Turn() { control._isDrawing = false; }
        Control& control;
    } turn(*this);
    draw();
}

void Control::enter(const Shared<Validation>& validation)
{
    _validation = validation;
    _level = 0;
    for (const display::DisplayObject* object = parent(); object; object = object->parent())
        ++_level;
    if (_invalid != Dirty::None)
        _validation->join(*this);
    if (!std::exchange(_isInitialized, true))
        initialize();
}

void Control::leave()
{
    if (!_validation) // it entered the stage before the controls had their services
        return;
    _validation->leave(*this);
    _validation = nullptr;
    interrupted();
}

// Size

void Control::setSize(double width, double height)
{
    auto chosen = [](double wanted, double now) { return wanted < 0 || std::isinf(wanted) ? now : wanted; };
    auto isSame = [](double a, double b) { return a == b || (!isSet(a) && !isSet(b)); };
    const Size next{chosen(width, _explicitSize.width), chosen(height, _explicitSize.height)};
    if ((isSame(next.width, _explicitSize.width) && isSame(next.height, _explicitSize.height)) || isDisposed())
        return;
    _explicitSize = next;
    invalidate(Dirty::Size);
    applySize(isSet(next.width) ? next.width : _size.width, isSet(next.height) ? next.height : _size.height);
}

bool Control::applySize(double width, double height)
{
    if (_size == Size{width, height})
        return false;
    _size = {width, height};
    changed();
    dispatch(display::EventType::Resize);
    return true;
}

bool Control::setMeasuredSize(double width, double height)
{
    auto chosen = [](double set, double measured, double least, double most, double now) {
        if (isSet(set))
            return set;
        return std::isfinite(measured) ? std::max(least, std::min(most, measured)) : now;
    };
    return applySize(chosen(_explicitSize.width, width, _minSize.width, _maxSize.width, _size.width),
        chosen(_explicitSize.height, height, _minSize.height, _maxSize.height, _size.height));
}

void Control::setLimit(double& limit, double value)
{
    if (!(value >= 0) || value == limit)
        return;
    limit = value;
    invalidate(Dirty::Size);
}

void Control::setMinWidth(double width)
{
    if (std::isfinite(width))
        setLimit(_minSize.width, width);
}

void Control::setMinHeight(double height)
{
    if (std::isfinite(height))
        setLimit(_minSize.height, height);
}

void Control::setMaxWidth(double width)
{
    setLimit(_maxSize.width, width);
}

void Control::setMaxHeight(double height)
{
    setLimit(_maxSize.height, height);
}

void Control::setMinTouchWidth(double width)
{
    if (width >= 0 && std::isfinite(width))
        _minTouchSize.width = width;
}

void Control::setMinTouchHeight(double height)
{
    if (height >= 0 && std::isfinite(height))
        _minTouchSize.height = height;
}

Rect Control::boundsThrough(const display::Transform& transform) const
{
    const Rect area{0, 0, _size.width, _size.height};
    return transform.boundsOf(clipRect() ? area.intersected(*clipRect()) : area);
}

// Input

void Control::setEnabled(bool enabled)
{
    if (enabled == _isEnabled || isDisposed())
        return;
    _isEnabled = enabled;
    invalidate(Dirty::State);
    if (!enabled)
        interrupted();
}

void Control::setVisible(bool visible)
{
    if (visible == this->visible())
        return;
    Container::setVisible(visible);
    if (!visible)
        interrupted();
}

display::DisplayObject* Control::hitTest(Point local)
{
    DisplayObject* hit = Container::numChildren() > 0 ? Container::hitTest(local) : nullptr;
    if (!hit && ownsItsArea()) {
        double wider = std::max(0., _minTouchSize.width - _size.width),
               higher = std::max(0., _minTouchSize.height - _size.height);
        const Rect own{0, 0, _size.width, _size.height},
            area{-wider / 2, -higher / 2, _size.width + wider, _size.height + higher};
        const auto takes = [](const DisplayObject& object) {
            const auto* control = dynamic_cast<const Control*>(&object);
            return object.hasListeners(display::EventType::Touch) || (control && control->ownsItsArea());
        };
        if (area.contains(local) && isOpenTo(local)
            && (own.contains(local) || (!isLookingBeside && !isOnNeighbour(*this, local, takes))))
            hit = this;
    }
    return hit && !_isEnabled && !isLookingBeside ? parent() : hit;
}

void Control::describe(Describe<Control>& c)
{
    using T = Control;
    c.base<Container>();
    c.property<&T::minWidth, &T::setMinWidth>();
    c.property<&T::minHeight, &T::setMinHeight>();
    c.property<&T::maxWidth, &T::setMaxWidth>();
    c.property<&T::maxHeight, &T::setMaxHeight>();
    c.property<&T::minTouchWidth, &T::setMinTouchWidth>();
    c.property<&T::minTouchHeight, &T::setMinTouchHeight>();
    c.property<&T::isEnabled, &T::setEnabled>();
    c.property<&T::styleName, &T::setStyleName>();
    c.property<&T::tabFocus, &T::setTabFocus>();
    c.operation("invalidate", [](T& control) { control.invalidate(); }); // updates the whole control
}

}
