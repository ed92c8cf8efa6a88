#include "display/Stage.h"

namespace display {

void Stage::setSize(Size size)
{
    if (size == _size || !(size.width > 0 && size.height > 0))
        return;
    _size = size;
    changed();
}

void Stage::setColor(Color color)
{
    if (color == _color)
        return;
    _color = color;
    changed();
}

void Stage::setFieldOfView(double angle)
{
    if (angle == _fieldOfView || !(angle > 0 && angle < 3.14))
        return;
    _fieldOfView = angle;
    changed();
}

void Stage::setProjectionOffset(Point offset)
{
    if (offset == _projectionOffset || !std::isfinite(offset.x + offset.y))
        return;
    _projectionOffset = offset;
    changed();
}

}
