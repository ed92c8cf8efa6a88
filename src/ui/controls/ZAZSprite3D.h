#pragma once
#include "display/Sprite3D.h"

namespace ui::controls {

// A container that can be rotated in space.
class ZAZSprite3D : public display::Sprite3D {
public:
    double projectedX() const { return 0; } // always 0, but layouts may read them
    double projectedY() const { return 0; }
    static void describe(Describe<ZAZSprite3D>&);
};

// Always faces the viewer, even if its parents are rotated.
class ZAZBillboard : public ZAZSprite3D {
public:
    display::Transform placement() const override;
};

// Can hide itself while its back faces the viewer.
class ZAZSprite3Dos : public ZAZSprite3D {
public:
    bool oneSided() const { return _isOneSided; }
    void setOneSided(bool);
    void updateVisibility(); // once; while it is one-sided, this happens in each frame
    static void describe(Describe<ZAZSprite3Dos>&);

private:
    bool _isOneSided = false;
};

}
