#include "kit/ButtonGroup.h"
#include "kit/Button.h"
#include "reflect/Describe.h"
#include "reflect/PropertyRef.h"

namespace kit {

void ButtonGroup::setDataProvider(Value items)
{
    _items = std::move(items);
    invalidate(Dirty::Data);
}

void ButtonGroup::setButtonProperties(Value properties)
{
    _properties = std::move(properties);
    invalidate(Dirty::Data);
}

void ButtonGroup::setDirection(Direction direction)
{
    if (std::exchange(_direction, direction) != direction)
        invalidate(Dirty::Styles);
}

void ButtonGroup::setGap(double gap)
{
    if (std::isfinite(gap) && std::exchange(_gap, gap) != gap)
        invalidate(Dirty::Styles);
}

void ButtonGroup::setSkins(std::function<void(Button&)> skins)
{
    _skins = std::move(skins);
    invalidate(Dirty::Data);
}

void ButtonGroup::fill()
{
    for (int i = numChildren(); i-- > 0;) {
        if (auto* button = dynamic_cast<Button*>(childAt(i)))
            removeChild(*button, true);
    }
    for (const Value& item : _items.items()) {
        auto button = make<Button>();
        for (const Value* properties : {&std::as_const(_properties), &item}) {
            for (const auto& [name, value] : properties->entries())
                PropertyRef(button->exactClass(), name).set(*button, value);
        }
        if (_skins)
            _skins(*button);
        if (item.isPlain())
            button->setLabel(item.toText());
        listen(*button, display::EventType::Triggered, [this, item] {
            display::Event event(display::EventType::Triggered, item);
            dispatch(event);
        });
        addChild(button);
    }
}

void ButtonGroup::draw()
{
    if (isInvalid(Dirty::Data))
        fill();
    const bool isAcross = _direction == Direction::Horizontal;
    std::vector<Button*> buttons; // a layout may add other controls, which stay where they are
    for (int i = 0; i < numChildren(); ++i) {
        if (auto* button = dynamic_cast<Button*>(childAt(i)))
            buttons.push_back(button);
    }
    Size largest;
    for (Button* button : buttons) {
        button->setSize(unset, unset);
        button->validate();
        largest = {std::max(largest.width, button->width()), std::max(largest.height, button->height())};
    }
    const int count = int(buttons.size());
    const double gaps = _gap * std::max(0, count - 1);
    setMeasuredSize(
        isAcross ? largest.width * count + gaps : largest.width, isAcross ? largest.height : largest.height * count + gaps);
    const double room = (isAcross ? actualWidth() : actualHeight()) - gaps;
    const Size each = isAcross ? Size{room / std::max(1, count), actualHeight()} : Size{actualWidth(), room / std::max(1, count)};
    for (int i = 0; i < count; ++i) {
        Button& button = *buttons[size_t(i)];
        button.setSize(each.width, each.height);
        button.setX(isAcross ? i * (each.width + _gap) : 0);
        button.setY(isAcross ? 0 : i * (each.height + _gap));
        button.validate();
    }
}

void ButtonGroup::describe(Describe<ButtonGroup>& c)
{
    using T = ButtonGroup;
    c.base<Control>();
    c.property<&T::dataProvider, &T::setDataProvider>();
    c.property<&T::buttonProperties, &T::setButtonProperties>();
    c.property<&T::direction, &T::setDirection>();
    c.property<&T::gap, &T::setGap>();
}

}
