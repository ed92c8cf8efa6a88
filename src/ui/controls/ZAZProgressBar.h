#pragma once
#include "kit/Range.h"

namespace ui::controls {

class ZAZProgressBar : public kit::ProgressBar {
public:
    void setColor(Color); // of the visible fill
    static void describe(Describe<ZAZProgressBar>&);
};

}
