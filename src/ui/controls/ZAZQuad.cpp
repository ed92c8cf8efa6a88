#include "ui/controls/ZAZQuad.h"
#include "reflect/Describe.h"

namespace ui::controls {

ZAZQuad::ZAZQuad()
{
    setTouchable(false);
}

void ZAZQuad::setPositions(Point topLeft, Point topRight, Point bottomLeft, Point bottomRight)
{
    int i = 0;
    for (Point corner : {topLeft, topRight, bottomLeft, bottomRight})
        setCorner(i++, corner.x, corner.y);
}

bool ZAZQuad::resize()
{
    const Point now = corner(3);
    moveCorners(isSet(explicitSize.width) ? explicitSize.width : now.x, isSet(explicitSize.height) ? explicitSize.height : now.y);
    return true;
}

namespace {

template <int corner> void describeCorner(Describe<ZAZQuad>& c, std::string_view color, std::string_view alpha)
{
    c.property(
        color, [](const ZAZQuad& quad) { return quad.cornerColor(corner); },
        [](ZAZQuad& quad, Color color) { quad.setCornerColor(corner, color); });
    c.property(
        alpha, [](const ZAZQuad& quad) { return quad.cornerAlpha(corner); },
        [](ZAZQuad& quad, double alpha) { quad.setCornerAlpha(corner, alpha); });
}

}

void ZAZQuad::describe(Describe<ZAZQuad>& c)
{
    c.base<display::Quad>();
    describeAdjustments(c);
    describeCorner<0>(c, "vertex0Color", "vertex0Alpha");
    describeCorner<1>(c, "vertex1Color", "vertex1Alpha");
    describeCorner<2>(c, "vertex2Color", "vertex2Alpha");
    describeCorner<3>(c, "vertex3Color", "vertex3Alpha");
    c.operation("setTint", [](ZAZQuad& quad, Color color, double amount, std::optional<bool> isCompound) {
        quad.setTint(color, amount, isCompound.value_or(true));
    });
    c.operation("setPositions",
        [](ZAZQuad& quad, double x1, double y1, double x2, double y2, double x3, double y3, double x4, double y4) {
            quad.setPositions({x1, y1}, {x2, y2}, {x3, y3}, {x4, y4});
        });
}

}
