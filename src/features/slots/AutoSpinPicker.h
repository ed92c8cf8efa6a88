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

// Opens the list of numbers of spins at a machine, and closes it again: with the same button, a tap beside it, or a choice.
class AutoSpinPicker : public Scoped {
public:
    void toggle(view::BaseView& machine, display::DisplayObject& button, bool isAbove); // else where phones have it
    void close();

private:
    void disposing() override;

    Ref<view::AutoSpinSelectorView> _list; // while it is open
    Connection _otherTaps;
};

}
