#include "kit/Toggles.h"
#include "kit/Button.h"
#include "kit/ChangeEvent.h"

namespace kit {

void ToggleGroup::disposing()
{
    for (Button* member : std::exchange(_members, {}))
        member->_group = nullptr;
    _selected = nullptr;
    EventTarget::disposing();
}

int ToggleGroup::selectedIndex() const
{
    return _selected ? int(std::find(_members.begin(), _members.end(), _selected) - _members.begin()) : -1;
}

void ToggleGroup::setSelectedIndex(int index)
{
    if (index >= 0 && size_t(index) < _members.size())
        _members[size_t(index)]->setSelected(true);
    else if (_selected)
        _selected->setSelected(false);
}

void ToggleGroup::add(Button& button)
{
    if (button._group == this || button.isDisposed() || isDisposed())
        return;
    if (button._group)
        button._group->remove(button);
    button._group = this;
    _members.push_back(&button);
    if (_selected)
        button.setSelected(false);
    else if (button.isSelected())
        selectionChanged(button, false);
    else if (_isSelectionRequired)
        button.setSelected(true);
}

void ToggleGroup::remove(Button& button)
{
    if (button._group != this)
        return;
    Ref<ToggleGroup> held = std::move(button._group);
    const int before = selectedIndex();
    forget(button);
    if (selectedIndex() != before)
        tell(false);
}

void ToggleGroup::removeAll()
{
    Ref<ToggleGroup> held(this);
    const bool wasSelected = std::exchange(_selected, nullptr);
    for (Button* member : std::exchange(_members, {}))
        member->_group = nullptr;
    if (wasSelected)
        tell(false);
}

void ToggleGroup::forget(Button& button)
{
    std::erase(_members, &button);
    if (_selected == &button)
        _selected = nullptr;
}

void ToggleGroup::selectionChanged(Button& button, bool byPlayer)
{
    if (button.isSelected()) {
        _selected = &button;
        for (Button* member : std::vector(_members)) {
            if (member != &button && member->_group == this)
                member->setSelected(false);
        }
    } else if (_selected == &button)
        _selected = nullptr;
    else
        return;
    tell(byPlayer);
}

void ToggleGroup::tell(bool byPlayer)
{
    ChangeEvent event(byPlayer);
    dispatch(event);
}

}
