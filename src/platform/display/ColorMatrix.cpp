#include "display/ColorMatrix.h"
#include <numbers>

namespace display {

namespace {

// How much red, green and blue contribute to the brightness.
constexpr double red = 0.213, green = 0.715, blue = 0.072;

}

ColorMatrix ColorMatrix::brightness(double value)
{
    return {{1, 0, 0, 0, value, 0, 1, 0, 0, value, 0, 0, 1, 0, value, 0, 0, 0, 1, 0}};
}

ColorMatrix ColorMatrix::saturation(double value)
{
    double s = 1 + value, r = red * (1 - s), g = green * (1 - s), b = blue * (1 - s);
    return {{r + s, g, b, 0, 0, r, g + s, b, 0, 0, r, g, b + s, 0, 0, 0, 0, 0, 1, 0}};
}

ColorMatrix ColorMatrix::hue(double value)
{
    double c = std::cos(value * std::numbers::pi), s = std::sin(value * std::numbers::pi);
    return {{red + c * (1 - red) - s * red, green - c * green - s * green, blue - c * blue + s * (1 - blue), 0, 0,
        red - c * red + s * 0.143, green + c * (1 - green) + s * 0.140, blue - c * blue - s * 0.283, 0, 0,
        red - c * red - s * (1 - red), green - c * green + s * green, blue + c * (1 - blue) + s * blue, 0, 0, 0, 0, 0, 1, 0}};
}

ColorMatrix ColorMatrix::factors(double red, double green, double blue, double alpha)
{
    return {{red, 0, 0, 0, 0, 0, green, 0, 0, 0, 0, 0, blue, 0, 0, 0, 0, 0, alpha, 0}};
}

ColorMatrix ColorMatrix::flat(Color color, double alpha)
{
    return {
        {0, 0, 0, 0, color.red() / 255., 0, 0, 0, 0, color.green() / 255., 0, 0, 0, 0, color.blue() / 255., 0, 0, 0, alpha, 0}};
}

bool ColorMatrix::isFactors() const
{
    for (int i = 0; i < 20; ++i) {
        bool isFactor = i % 6 == 0;
        if (isFactor ? !(numbers[i] >= 0 && numbers[i] <= 1) : numbers[i] != 0)
            return false;
    }
    return true;
}

std::array<double, 4> ColorMatrix::apply(const std::array<double, 4>& channels) const
{
    std::array<double, 4> result;
    for (int row = 0; row < 4; ++row) {
        double sum = numbers[row * 5 + 4];
        for (int i = 0; i < 4; ++i)
            sum += numbers[row * 5 + i] * channels[i];
        result[row] = std::clamp(sum, 0., 1.);
    }
    return result;
}

ColorMatrix operator*(const ColorMatrix& first, const ColorMatrix& then)
{
    ColorMatrix result;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 5; ++column) {
            double sum = column == 4 ? then.numbers[row * 5 + 4] : 0;
            for (int i = 0; i < 4; ++i)
                sum += then.numbers[row * 5 + i] * first.numbers[i * 5 + column];
            result.numbers[row * 5 + column] = sum;
        }
    return result;
}

}
