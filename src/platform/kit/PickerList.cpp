#include "kit/PickerList.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "kit/ChangeEvent.h"
#include "kit/ListItems.h"
#include "reflect/Describe.h"

namespace kit {

using display::EventType;

namespace {

class Shield : public Control {
    bool ownsItsArea() const override { return true; }
};

}

PickerList::PickerList()
    : _button(make<Button>())
    , _list(make<List>())
    , _shield(make<Shield>())
{
    _button->setStyleName("pickerList-button");
    _list->setStyleName("pickerList-list");
    addChild(_button);
    _shield->addChild(_list);
    listen(*_button, EventType::Triggered, [this] { isOpen() ? closeList() : openList(); });
    listen(*_list, EventType::Change, [this](const ChangeEvent& change) {
        invalidate(Dirty::Data);
        closeList();
        ChangeEvent event(change.byPlayer);
        dispatch(event);
    });
    listen(*_shield, EventType::Touch, [this](const display::TouchEvent& event) {
        const display::Touch* touch = event.touch(_shield.get(), display::TouchPhase::Began);
        if (touch && touch->target() == _shield.get())
            closeList();
    });
}

void PickerList::disposing()
{
    Control::disposing();
    _shield->dispose();
}

void PickerList::setPrompt(std::string prompt)
{
    _prompt = std::move(prompt);
    invalidate(Dirty::Data);
}

void PickerList::setEnabled(bool enabled)
{
    Control::setEnabled(enabled);
    _button->setEnabled(enabled);
}

bool PickerList::isOpen() const
{
    return _shield->parent();
}

// Opens the list in front of everything else, with the picker's scale: below the picker, or above it if there is no room.
void PickerList::openList()
{
    if (isOpen() || !stage())
        return;
    const Rect place = bounds(stage());
    const double scale = actualWidth() > 0 ? place.width / actualWidth() : 1;
    const Size window = stage()->size();
    stage()->addChild(_shield);
    _shield->setSize(window.width, window.height);
    _list->setScaleX(scale);
    _list->setScaleY(scale);
    _list->setWidth(actualWidth());
    _list->validate();
    const double height = _list->height();
    const bool isBelow = place.bottom() + height <= window.height || place.y < height;
    _list->setX(place.x);
    _list->setY(isBelow ? place.bottom() : place.y - height);
}

void PickerList::closeList()
{
    if (isOpen())
        _shield->removeFromParent();
}

void PickerList::draw()
{
    const Value chosen = _list->selectedItem();
    const Value label = chosen.kind() == Value::Kind::Map ? chosen[labelField] : chosen;
    _button->setLabel(label.isNone() ? _prompt : label.toText());
    _button->setSize(explicitWidth(), explicitHeight());
    _button->validate();
    setMeasuredSize(_button->width(), _button->height());
}

void PickerList::describe(Describe<PickerList>& c)
{
    using T = PickerList;
    c.base<Control>();
    c.part<[](T& picker) -> Button& { return picker.button(); }>("buttonProperties");
    c.part<[](T& picker) -> List& { return picker.list(); }>("listProperties");
    c.property(
        "dataProvider", [](const T& picker) { return Value(picker.list().dataProvider()); },
        [](T& picker, const Value& items) {
            picker.list().setDataProvider(listItems(items));
            picker.invalidate(Dirty::Data);
        });
    c.property(
        "selectedIndex", [](const T& picker) { return picker.list().selectedIndex(); },
        [](T& picker, int index) { picker.list().setSelectedIndex(index); });
    c.property<&T::prompt, &T::setPrompt>();
    c.fields<&T::labelField>();
}

}
