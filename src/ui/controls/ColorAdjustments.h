#pragma once
#include "display/Filters.h"
#include <array>

namespace ui::controls {

// Colour changes of an image, at most one of each kind. All of them are combined into one filter.
class ColorAdjustments {
public:
    enum Kind { Tint, Brightness, MultColor, Saturation, Hue, Kinds };
    void set(display::DisplayObject& owner, Kind, const display::ColorMatrix&, double value = 0);
    void showOnly(display::DisplayObject& owner, const display::ColorMatrix&); // until one of the other functions is called
    double value(Kind kind) const { return _values[kind]; } // as it was set

    static display::ColorMatrix tint(Color, double amount);
    static display::ColorMatrix multColor(Color);

private:
    std::array<display::ColorMatrix, Kinds> _matrices;
    std::array<double, Kinds> _values{};
    Ref<display::ColorMatrixFilter> _filter;
};

// A filter whose changes add up, in the order of the calls.
class ZAZColorMatrixFilter : public display::ColorMatrixFilter {
public:
    using ColorMatrixFilter::ColorMatrixFilter;
    ZAZColorMatrixFilter& tint(Color color, double amount = 1) { return concat(ColorAdjustments::tint(color, amount)); }
    ZAZColorMatrixFilter& multColor(Color color) { return concat(ColorAdjustments::multColor(color)); }
    ZAZColorMatrixFilter& adjustBrightness(double value) { return concat(display::ColorMatrix::brightness(value)); }
    ZAZColorMatrixFilter& adjustSaturation(double value) { return concat(display::ColorMatrix::saturation(value)); }
    ZAZColorMatrixFilter& adjustHue(double value) { return concat(display::ColorMatrix::hue(value)); }
    ZAZColorMatrixFilter& concat(const display::ColorMatrix& change)
    {
        setMatrix(matrix() * change);
        return *this;
    }
};

}
