#pragma once
#include "base/Geometry.h"
#include <array>

namespace display {

// Four rows (red, green, blue, alpha) of four factors and an offset. Channels are from 0 to 1 and not premultiplied by alpha.
struct ColorMatrix {
    std::array<double, 20> numbers{1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0};

    static ColorMatrix brightness(double); // this and the next two: -1 to 1, and 0 changes nothing
    static ColorMatrix saturation(double);
    static ColorMatrix hue(double);
    static ColorMatrix factors(double red, double green, double blue, double alpha);
    static ColorMatrix flat(Color, double alpha); // replaces all colours with one

    bool isFactors() const; // only the diagonal is set, with factors from 0 to 1
    std::array<double, 4> apply(const std::array<double, 4>& channels) const; // clamped to 0..1
    bool operator==(const ColorMatrix&) const = default;
};

// The matrix that applies `first`, then `then`.
ColorMatrix operator*(const ColorMatrix& first, const ColorMatrix& then);

}
