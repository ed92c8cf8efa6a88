#pragma once
#include "view/BaseView.h"

namespace signals {

struct StartAutoSpinSignal : Signal<int> { }; // number of spins

}

namespace view {

// Offers numbers of automatic spins; large numbers need a high level. A choice dispatches StartAutoSpinSignal and closes the
// list.
class AutoSpinSelectorView : public BaseView {
public:
    // The list opens above `target`. Without a target it uses the layout for phones.
    explicit AutoSpinSelectorView(display::DisplayObject* target = nullptr);
    display::DisplayObject* target() const { return _target.get(); }

private:
    const Weak<display::DisplayObject> _target;
};

}

namespace features {

void installAutoSpins(Kernel&);

}
