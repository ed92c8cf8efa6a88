#pragma once
#include "base/Numbers.h"
#include "display/Image.h"
#include "ui/controls/ColorAdjustments.h"

namespace ui::controls {

// Common base of the images and quads of layouts. Their size is stored in their corners, so that a scale multiplies it, and their
// colours can be adjusted.
template <class Base> class LayoutQuad : public Base {
public:
    using Base::Base;

    void setWidth(double) override;
    void setHeight(double) override;
    void setScaleX(double) override;
    void setScaleY(double) override;

    void setTint(uint32_t argb); // the alpha value is the strength
    // isCompound false: hides the other adjustments until one of them changes.
    void setTint(Color, double amount, bool isCompound = true);
    double brightness() const { return _colors.value(ColorAdjustments::Brightness); }
    void setBrightness(double); // these three go from -1 to 1; 0 changes nothing
    double saturation() const { return _colors.value(ColorAdjustments::Saturation); }
    void setSaturation(double);
    double hue() const { return _colors.value(ColorAdjustments::Hue); }
    void setHue(double);
    void setMultColor(Color);

protected:
    virtual bool resize() = 0; // moves the corners to match the size; false: change the scale instead
    void moveCorners(double width, double height);
    Size explicitSize{unset, unset}; // as set by layouts or code

private:
    void adjust(ColorAdjustments::Kind, const display::ColorMatrix&, double value = 0);

    Point _explicitScale{1, 1};
    bool _isResizing = false;
    ColorAdjustments _colors;
};

// tint and multColor can only be set; reading them gives 0.
template <class T> void describeAdjustments(Describe<T>& c)
{
    c.property(
        "tint", [](const T&) { return uint32_t(0); }, [](T& quad, uint32_t argb) { quad.setTint(argb); });
    c.property(
        "multColor", [](const T&) { return Color(); }, [](T& quad, Color color) { quad.setMultColor(color); });
    c.template property<&T::brightness, &T::setBrightness>();
    c.template property<&T::saturation, &T::setSaturation>();
    c.template property<&T::hue, &T::setHue>();
}

extern template class LayoutQuad<display::Image>;
extern template class LayoutQuad<display::Quad>;

}
