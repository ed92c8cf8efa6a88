#pragma once
#include "wiring/Connection.h"
#include "wiring/Scoped.h"

namespace display {
class DisplayObject;
}
namespace view {
class AutoSpinSelectorView;
class BaseView;
}

namespace mediator {

// Opens and closes the list of auto-spin counts at a machine. The same button, a tap beside the list, or a choice closes it.
class AutoSpinPicker : public Scoped {
public:
    // isAbove: opens above the button; otherwise where the layout for phones puts the list.
    void toggle(view::BaseView& machine, display::DisplayObject& button, bool isAbove);
    void close();

private:
    void disposing() override;

    Ref<view::AutoSpinSelectorView> _list; // null while closed
    Connection _otherTaps;
};

}
