#pragma once
#include "display/Bitmap.h"
#include <vector>

namespace display {

// One channel of a picture, with values from 0 to 1. Glows and shadows are made from it.
class Shade {
public:
    Shade(const Bitmap&, uint8_t Pixel::*channel);

    // Each pass takes the average over a box of this many pixels.
    Shade blurred(double width, double height, int passes) const;

    float at(int x, int y) const { return x >= 0 && y >= 0 && x < _width && y < _height ? _values[size_t(y) * _width + x] : 0; }
    double between(double x, double y) const; // between the four pixels around this place

private:
    Shade(int width, int height);
    Shade blurredAndTurned(double box) const; // blurs the rows and returns the transposed picture

    int _width, _height;
    std::vector<float> _values;
};

// Lay a colour below a picture, or over its visible parts. `amount(x, y)` is the colour's share from 0 to 1.
template <class F> void layBelow(Bitmap&, Color, F amount);
template <class F> void layInside(Bitmap&, Color, F amount);

template <class F> void layBelow(Bitmap& bitmap, Color color, F amount)
{
    for (int y = 0; y < bitmap.height(); ++y)
        for (int x = 0; x < bitmap.width(); ++x) {
            Pixel& pixel = bitmap.row(y)[x];
            double share = amount(x, y) * (255 - pixel.alpha) / 255;
            auto add = [&](uint8_t above, uint8_t below) { return uint8_t(std::min(255., above + below * share + 0.5)); };
            pixel = {add(pixel.red, color.red()), add(pixel.green, color.green()), add(pixel.blue, color.blue()),
                add(pixel.alpha, 255)};
        }
}

template <class F> void layInside(Bitmap& bitmap, Color color, F amount)
{
    for (int y = 0; y < bitmap.height(); ++y)
        for (int x = 0; x < bitmap.width(); ++x) {
            Pixel& pixel = bitmap.row(y)[x];
            double share = amount(x, y);
            auto mix = [&](uint8_t below, uint8_t above) {
                return uint8_t(below * (1 - share) + above * share * pixel.alpha / 255 + 0.5);
            };
            pixel = {mix(pixel.red, color.red()), mix(pixel.green, color.green()), mix(pixel.blue, color.blue()), pixel.alpha};
        }
}

}
