#include "kit/Range.h"
#include "kit/ChangeEvent.h"
#include "kit/SlicedImage.h"
#include "reflect/Describe.h"

namespace kit {

void RangeControl::setValue(double value)
{
    change(value, false);
}

void RangeControl::change(double value, bool byPlayer)
{
    if (!std::isfinite(value) || isDisposed())
        return;
    _value = value;
    tell(byPlayer);
}

void RangeControl::tell(bool byPlayer)
{
    if (std::exchange(_told, value()) == value())
        return;
    invalidate(Dirty::Data);
    ChangeEvent event(byPlayer);
    dispatch(event);
}

void RangeControl::setMinimum(double minimum)
{
    if (Control::change(_minimum, minimum, "minimum"))
        invalidate(Dirty::Data);
}

void RangeControl::setMaximum(double maximum)
{
    if (Control::change(_maximum, maximum, "maximum"))
        invalidate(Dirty::Data);
}

void RangeControl::setRange(double minimum, double maximum, double value)
{
    setMinimum(minimum);
    setMaximum(maximum);
    setValue(value);
}

void RangeControl::setDirection(Direction direction)
{
    if (direction == _direction)
        return;
    _direction = direction;
    invalidate();
}

double RangeControl::share() const
{
    return _maximum > _minimum ? (value() - _minimum) / (_maximum - _minimum) : 0;
}

void RangeControl::describe(Describe<RangeControl>& c)
{
    using T = RangeControl;
    c.base<Control>();
    c.property<&T::minimum, &T::setMinimum>();
    c.property<&T::maximum, &T::setMaximum>();
    c.property<&T::value, &T::setValue>();
    c.property<&T::direction, &T::setDirection>();
}

// Progress

void ProgressBar::disposing()
{
    RangeControl::disposing();
    _backgrounds.clear();
    _fills.clear();
}

void ProgressBar::setBackgroundSkin(Ref<display::DisplayObject> skin, Look look)
{
    if (!isDisposed() && _backgrounds.set(look, std::move(skin)))
        invalidate(Dirty::Skin);
}

void ProgressBar::setFillSkin(Ref<display::DisplayObject> skin, Look look)
{
    if (!isDisposed() && _fills.set(look, std::move(skin)))
        invalidate(Dirty::Skin);
}

void ProgressBar::setPadding(const Padding& padding)
{
    if (_padding.take(padding))
        invalidate(Dirty::Styles);
}

display::DisplayObject* ProgressBar::currentFill() const
{
    const Ref<display::DisplayObject>& disabled = _fills[Disabled];
    return !isEnabled() && disabled ? disabled.get() : _fills[Normal].get();
}

void ProgressBar::draw()
{
    RangeControl::draw();
    if (isInvalid(Dirty::Skin | Dirty::State)) {
        if (isEnabled()) {
            _backgrounds.show(*this, 0, {Normal});
            _fills.show(*this, numChildren(), {Normal});
        } else {
            _backgrounds.show(*this, 0, {Disabled, Normal});
            _fills.show(*this, numChildren(), {Disabled, Normal});
        }
    }
    const Size background = _backgrounds.ownSize(), filling = _fills.ownSize();
    setMeasuredSize(std::max(background.width, filling.width + _padding.width()),
        std::max(background.height, filling.height + _padding.height()));
    _backgrounds.stretch({0, 0, actualWidth(), actualHeight()});
    fill();
}

void ProgressBar::fill()
{
    display::DisplayObject* shown = _fills.shown();
    if (!shown)
        return;
    Rect room{_padding.left, _padding.top, std::max(0., actualWidth() - _padding.width()),
        std::max(0., actualHeight() - _padding.height())};
    const auto* sliced = dynamic_cast<const SlicedImage*>(shown);
    const Size least = sliced ? sliced->borders() : Size();
    if (direction() == Direction::Horizontal)
        room.width = std::min(room.width, std::max(room.width * share(), least.width));
    else {
        const double bottom = room.bottom();
        room.height = std::min(room.height, std::max(room.height * share(), least.height));
        room.y = bottom - room.height;
    }
    shown->setVisible(share() > 0);
    if (share() > 0)
        _fills.stretch(room);
}

void ProgressBar::describe(Describe<ProgressBar>& c)
{
    using T = ProgressBar;
    c.base<RangeControl>();
    auto add = [&](std::string_view name, auto get, auto set) { c.property(name, get, set); };
    using Skin = Ref<display::DisplayObject>;
    add(
        "backgroundSkin", [](const T& bar) { return bar.backgroundSkin(); },
        [](T& bar, Skin skin) { bar.setBackgroundSkin(std::move(skin)); });
    add(
        "backgroundDisabledSkin", [](const T& bar) { return bar.backgroundSkin(Disabled); },
        [](T& bar, Skin skin) { bar.setBackgroundSkin(std::move(skin), Disabled); });
    add(
        "fillSkin", [](const T& bar) { return bar.fillSkin(); }, [](T& bar, Skin skin) { bar.setFillSkin(std::move(skin)); });
    add(
        "fillDisabledSkin", [](const T& bar) { return bar.fillSkin(Disabled); },
        [](T& bar, Skin skin) { bar.setFillSkin(std::move(skin), Disabled); });
    describePadding(c);
}

}
