#pragma once
#include "display/Events.h"
#include "kit/Forward.h"
#include <vector>

namespace kit {

// Something that is selected or not, and tells of it with "change".
class Toggle {
public:
    virtual bool isSelected() const = 0;
    virtual void setSelected(bool) = 0;

protected:
    ~Toggle() = default;
};

// Buttons of which at most one is selected; they hold their group. Sends "change" when another one is, or none.
class ToggleGroup : public display::EventTarget {
public:
    void add(Button&); // leaves its old group
    void remove(Button&);
    void removeAll();

    int selectedIndex() const; // -1: none
    void setSelectedIndex(int);
    Button* selectedItem() const { return _selected; }

    // The first button that is added becomes selected, and a tap on the selected one leaves it so. Code may always select none.
    bool isSelectionRequired() const { return _isSelectionRequired; }
    void setSelectionRequired(bool required) { _isSelectionRequired = required; }

protected:
    void disposing() override;

private:
    friend class Button;
    void selectionChanged(Button&, bool byPlayer); // before the button tells of it
    void forget(Button&);
    void tell(bool byPlayer);

    std::vector<Button*> _members;
    Button* _selected = nullptr;
    bool _isSelectionRequired = true;
};

}
