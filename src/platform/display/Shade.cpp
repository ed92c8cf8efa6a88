#include "display/Shade.h"

namespace display {

Shade::Shade(int width, int height)
    : _width(width)
    , _height(height)
    , _values(size_t(width) * height)
{
}

Shade::Shade(const Bitmap& bitmap, uint8_t Pixel::*channel)
    : Shade(bitmap.width(), bitmap.height())
{
    float* value = _values.data();
    for (int y = 0; y < _height; ++y)
        for (const Pixel& pixel : bitmap.row(y))
            *value++ = pixel.*channel / 255.f;
}

Shade Shade::blurredAndTurned(double box) const
{
    Shade turned(_height, _width);
    double reach = std::max(0., (box - 1) / 2);
    int whole = int(reach); // pixels that count fully on either side; the next ones count in part
    float part = float(reach - whole), share = float(1 / std::max(1., box));
    for (int y = 0; y < _height; ++y) {
        const float* row = _values.data() + size_t(y) * _width;
        auto value = [&](int x) { return x >= 0 && x < _width ? row[x] : 0; };
        double sum = 0;
        for (int x = 0; x < whole && x < _width; ++x)
            sum += row[x];
        for (int x = 0; x < _width; ++x) {
            sum += value(x + whole);
            turned._values[size_t(x) * _height + y]
                = std::clamp((float(sum) + part * (value(x - whole - 1) + value(x + whole + 1))) * share, 0.f, 1.f);
            sum -= value(x - whole);
        }
    }
    return turned;
}

Shade Shade::blurred(double width, double height, int passes) const
{
    Shade result = *this;
    for (int i = 0; i < passes; ++i)
        result = result.blurredAndTurned(width).blurredAndTurned(height);
    return result;
}

double Shade::between(double x, double y) const
{
    int left = int(std::floor(x)), top = int(std::floor(y));
    double right = x - left, bottom = y - top;
    return (at(left, top) * (1 - right) + at(left + 1, top) * right) * (1 - bottom)
        + (at(left, top + 1) * (1 - right) + at(left + 1, top + 1) * right) * bottom;
}

}
