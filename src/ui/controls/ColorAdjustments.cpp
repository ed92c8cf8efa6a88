#include "ui/controls/ColorAdjustments.h"
#include "display/DisplayObject.h"

namespace ui::controls {

using display::ColorMatrix;

void ColorAdjustments::set(display::DisplayObject& owner, Kind kind, const ColorMatrix& matrix, double value)
{
    _values[kind] = value;
    _matrices[kind] = matrix;
    ColorMatrix all;
    for (const ColorMatrix& each : _matrices)
        all = all * each;
    showOnly(owner, all);
}

void ColorAdjustments::showOnly(display::DisplayObject& owner, const ColorMatrix& matrix)
{
    if (!_filter && matrix == ColorMatrix())
        return;
    if (!_filter)
        _filter = make<display::ColorMatrixFilter>();
    _filter->setMatrix(matrix);
    owner.setFilter(_filter);
}

// The plain sum of the channels, without weights for perceived brightness, because the art is made for that.
ColorMatrix ColorAdjustments::tint(Color color, double amount)
{
    const double r = amount * color.red() / 255., g = amount * color.green() / 255., b = amount * color.blue() / 255.;
    const double rest = 1 - amount;
    return {{rest + r, r, r, 0, 0, g, rest + g, g, 0, 0, b, b, rest + b, 0, 0, 0, 0, 0, 1, 0}};
}

ColorMatrix ColorAdjustments::multColor(Color color)
{
    return ColorMatrix::factors(color.red() / 255., color.green() / 255., color.blue() / 255., 1);
}

}
