#pragma once
#include "base/Numbers.h"
#include "display/DisplayObject.h"

namespace ui::controls {

// The texture scale of a control's skins: one number for all skins that stretch or tile, including later ones.
class SkinScale {
public:
    double shown(const display::DisplayObject* skin) const; // the scale that was set, or else that of the skin, or 1
    bool set(double scale); // false if nothing changes
    void applyTo(display::DisplayObject* skin) const;

private:
    double _scale = unset;
};

}
