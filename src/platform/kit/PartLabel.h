#pragma once
#include "kit/Label.h"

namespace kit {

// A label inside another control. The theme styles only that control.
class PartLabel : public Label {
public:
    PartLabel() { setTouchable(false); }
};

}
