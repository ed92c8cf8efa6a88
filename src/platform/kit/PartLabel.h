#pragma once
#include "kit/Label.h"

namespace kit {

// A text that belongs to another control: the theme dresses that one and leaves this alone.
class PartLabel : public Label {
public:
    PartLabel() { setTouchable(false); }
};

}
