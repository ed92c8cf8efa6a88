#pragma once
#include "base/Geometry.h"
#include <array>

namespace display {

// Four rows (red, green, blue, alpha) of four factors and an offset. Channels run from 0 to 1 and are not multiplied by the
// alpha.
struct ColorMatrix {
    std::array<double, 20> numbers{1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0};

    static ColorMatrix brightness(double); // -1 to 1, 0 changes nothing; so do the next two
    static ColorMatrix saturation(double);
    static ColorMatrix hue(double);
    static ColorMatrix factors(double red, double green, double blue, double alpha);
    static ColorMatrix flat(Color, double alpha); // one colour for whatever is there

    bool isFactors() const; // nothing but the diagonal, between 0 and 1
    std::array<double, 4> apply(const std::array<double, 4>& channels) const; // kept within 0 to 1
    bool operator==(const ColorMatrix&) const = default;
};

// First one, then the other.
ColorMatrix operator*(const ColorMatrix& first, const ColorMatrix& then);

}
