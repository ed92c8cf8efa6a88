#include "ui/controls/LayoutQuad.h"

namespace ui::controls {

using display::ColorMatrix;

template <class Base> void LayoutQuad<Base>::setWidth(double width)
{
    if (!std::isfinite(width))
        return;
    explicitSize.width = width;
    _isResizing = true;
    if (!resize())
        Base::setWidth(width);
    _isResizing = false;
}

template <class Base> void LayoutQuad<Base>::setHeight(double height)
{
    if (!std::isfinite(height))
        return;
    explicitSize.height = height;
    _isResizing = true;
    if (!resize())
        Base::setHeight(height);
    _isResizing = false;
}

template <class Base> void LayoutQuad<Base>::setScaleX(double scale)
{
    if (!_isResizing && std::isfinite(scale))
        _explicitScale.x = scale;
    Base::setScaleX(scale);
}

template <class Base> void LayoutQuad<Base>::setScaleY(double scale)
{
    if (!_isResizing && std::isfinite(scale))
        _explicitScale.y = scale;
    Base::setScaleY(scale);
}

template <class Base> void LayoutQuad<Base>::moveCorners(double width, double height)
{
    Base::setScaleX(_explicitScale.x);
    Base::setScaleY(_explicitScale.y);
    this->setCorner(1, width, 0);
    this->setCorner(2, 0, height);
    this->setCorner(3, width, height);
}

template <class Base> void LayoutQuad<Base>::adjust(ColorAdjustments::Kind kind, const ColorMatrix& matrix, double value)
{
    _colors.set(*this, kind, matrix, value);
}

template <class Base> void LayoutQuad<Base>::setTint(uint32_t argb)
{
    setTint(Color(argb), (argb >> 24) / 255.);
}

template <class Base> void LayoutQuad<Base>::setTint(Color color, double amount, bool isCompound)
{
    const ColorMatrix matrix = ColorAdjustments::tint(color, amount);
    if (isCompound)
        adjust(ColorAdjustments::Tint, matrix);
    else
        _colors.showOnly(*this, matrix);
}

template <class Base> void LayoutQuad<Base>::setBrightness(double value)
{
    if (isSet(value) && value != brightness())
        adjust(ColorAdjustments::Brightness, ColorMatrix::brightness(value), value);
}

template <class Base> void LayoutQuad<Base>::setSaturation(double value)
{
    if (isSet(value) && value != saturation())
        adjust(ColorAdjustments::Saturation, ColorMatrix::saturation(value), value);
}

template <class Base> void LayoutQuad<Base>::setHue(double value)
{
    if (isSet(value) && value != hue())
        adjust(ColorAdjustments::Hue, ColorMatrix::hue(value), value);
}

template <class Base> void LayoutQuad<Base>::setMultColor(Color color)
{
    adjust(ColorAdjustments::MultColor, ColorAdjustments::multColor(color));
}

template class LayoutQuad<display::Image>;
template class LayoutQuad<display::Quad>;

}
