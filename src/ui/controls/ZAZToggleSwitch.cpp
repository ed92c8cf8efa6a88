#include "ui/controls/ZAZToggleSwitch.h"
#include "kit/ChangeEvent.h"
#include "kit/Skins.h"
#include "reflect/Describe.h"
#include "ui/controls/LocLabel.h"

namespace ui::controls {

using kit::Dirty;

ZAZToggleSwitch::ZAZToggleSwitch()
{
    setUseHandCursor(true);
    for (Side& side : _halves)
        addChild(side.caption = make<LocLabel>());
    caption(On).setText("{UI.settingsON}");
    caption(Off).setText("{UI.settingsOFF}");
}

void ZAZToggleSwitch::disposing()
{
    Control::disposing();
    _halves = {};
}

void ZAZToggleSwitch::setSelected(bool selected)
{
    if (std::exchange(_isSelected, selected) != selected)
        invalidate(Dirty::Selected);
}

void ZAZToggleSwitch::setBackground(Half half, Ref<display::DisplayObject> background)
{
    Ref<display::DisplayObject>& place = _halves[half].background;
    if (background == place || isDisposed())
        return;
    if (place && place->parent() == this)
        removeChild(*place);
    place = std::move(background);
    if (place)
        addChildAt(place, 0);
    invalidate(Dirty::Skin);
}

void ZAZToggleSwitch::setLabelColors(Half half, const Colors& colors)
{
    if (colors == _halves[half].colors)
        return;
    _halves[half].colors = colors;
    invalidate(Dirty::TextRenderer);
}

void ZAZToggleSwitch::touched(const display::TouchEvent& event)
{
    const display::Touch* touch = _hold.follow(event, *this);
    if (!touch || touch->phase() != display::TouchPhase::Ended || !enabled || !hitTest(touch->position(this)))
        return;
    setSelected(!_isSelected);
    kit::ChangeEvent change(true);
    dispatch(change);
}

void ZAZToggleSwitch::draw()
{
    const double width = actualWidth() / 2;
    for (Half half : {On, Off}) {
        Side& side = _halves[half];
        const bool holds = _isSelected == (half == On);
        side.caption->textFormat().align = display::TextAlign::Center;
        side.caption->setColor(holds ? side.colors.selected : side.colors.unselected);
        if (isInvalid(Dirty::TextRenderer))
            side.caption->invalidate();
        side.caption->setSize(width, actualHeight());
        side.caption->setX(half == On ? 0 : width);
        if (!side.background)
            continue;
        side.background->setVisible(holds);
        side.background->setWidth(width);
        side.background->setHeight(actualHeight());
        kit::placeAt(*side.background, half == On ? 0 : width, 0);
    }
}

namespace {

using T = ZAZToggleSwitch;

display::TextFormat& format(const T& it, T::Half half)
{
    return const_cast<T&>(it).caption(half).textFormat();
}

template <T::Half half> void describeHalf(Describe<T>& c, std::array<std::string_view, 6> names)
{
    c.property(
        names[0], [](const T&) { return Ref<display::DisplayObject>(); },
        [](T& it, Ref<display::DisplayObject> background) { it.setBackground(half, std::move(background)); });
    c.property(
        names[1], [](const T& it) { return it.labelColors(half).selected; },
        [](T& it, Color color) {
            it.setLabelColors(half, {color, it.labelColors(half).unselected});
        });
    c.property(
        names[2], [](const T& it) { return it.labelColors(half).unselected; },
        [](T& it, Color color) {
            it.setLabelColors(half, {it.labelColors(half).selected, color});
        });
    c.property(
        names[3], [](const T& it) { return format(it, half).font; },
        [](T& it, std::string font) {
            format(it, half).font = std::move(font);
            it.invalidate(Dirty::TextRenderer);
        });
    c.property(
        names[4], [](const T& it) { return format(it, half).size; },
        [](T& it, double size) {
            format(it, half).size = size;
            it.invalidate(Dirty::TextRenderer);
        });
    c.property(
        names[5], [](const T& it) { return const_cast<T&>(it).caption(half).text(); },
        [](T& it, std::string text) { it.caption(half).setText(text); });
}

}

void ZAZToggleSwitch::describe(Describe<ZAZToggleSwitch>& c)
{
    c.base<Control>();
    c.property<&T::isSelected, &T::setSelected>();
    c.fields<&T::enabled>();
    describeHalf<On>(c,
        {"onBackground", "onLabelSelectedTextColor", "onLabelUnselectedTextColor", "onLabelFontFace", "onLabelFontSize",
            "onLabelText"});
    describeHalf<Off>(c,
        {"offBackground", "offLabelSelectedTextColor", "offLabelUnselectedTextColor", "offLabelFontFace", "offLabelFontSize",
            "offLabelText"});
}

}
