#pragma once
#include "display/Events.h"
#include "kit/Forward.h"
#include <vector>

namespace kit {

// An object that can be selected. It sends "change" when that changes.
class Toggle {
public:
    virtual bool isSelected() const = 0;
    virtual void setSelected(bool) = 0;

protected:
    ~Toggle() = default;
};

// A group of buttons of which at most one is selected. The buttons keep the group alive. Sends "change" when the selection
// changes.
class ToggleGroup : public display::EventTarget {
public:
    void add(Button&); // removes it from its old group
    void remove(Button&);
    void removeAll();

    int selectedIndex() const; // -1: none
    void setSelectedIndex(int);
    Button* selectedItem() const { return _selected; }

    // If true, the first button that is added becomes selected, and a tap can't deselect the selected one. Code still can.
    bool isSelectionRequired() const { return _isSelectionRequired; }
    void setSelectionRequired(bool required) { _isSelectionRequired = required; }

protected:
    void disposing() override;

private:
    friend class Button;
    void selectionChanged(Button&, bool byPlayer); // called before the button sends its event
    void forget(Button&);
    void tell(bool byPlayer);

    std::vector<Button*> _members;
    Button* _selected = nullptr;
    bool _isSelectionRequired = true;
};

}
