#pragma once
#include "view/BaseView.h"

namespace signals {

struct StartAutoSpinSignal : Signal<int> { }; // so many spins, one after the other

}

namespace view {

// Offers numbers of spins, larger ones to higher levels. The choice is told by StartAutoSpinSignal, and the list goes.
class AutoSpinSelectorView : public BaseView {
public:
    // It opens above that button, or where the layout for phones has it.
    explicit AutoSpinSelectorView(display::DisplayObject* target = nullptr);
    display::DisplayObject* target() const { return _target.get(); }

private:
    const Weak<display::DisplayObject> _target;
};

}

namespace features {

void installAutoSpins(Kernel&);

}
