#pragma once
#include "base/Numbers.h"
#include "display/DisplayObject.h"

namespace ui::controls {

// How large the skins of a control draw their textures: one number for all that stretch or tile, also for those to come.
class SkinScale {
public:
    double shown(const display::DisplayObject* skin) const; // what was set, else that of the skin, else 1
    bool set(double scale); // false when that changes nothing
    void applyTo(display::DisplayObject* skin) const;

private:
    double _scale = unset;
};

}
