#pragma once
#include "ui/controls/LayoutQuad.h"

namespace ui::controls {

// A coloured rectangle, or any shape with four corners.
class ZAZQuad : public LayoutQuad<display::Quad> {
public:
    ZAZQuad();
    void setPositions(Point topLeft, Point topRight, Point bottomLeft, Point bottomRight);
    static void describe(Describe<ZAZQuad>&);

protected:
    bool resize() override;
};

}
