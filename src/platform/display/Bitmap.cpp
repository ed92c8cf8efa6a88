#include "display/Bitmap.h"
#include "display/Transform.h"

namespace display {

namespace {

uint8_t toByte(double share)
{
    return uint8_t(std::clamp(share, 0., 1.) * 255 + 0.5);
}

uint8_t multiplied(uint8_t a, uint8_t b)
{
    return (a * b + 127) / 255;
}

// Samples between four pixels. Beyond the edge of the picture its outermost colours go on.
struct Sample {
    float red = 0, green = 0, blue = 0, alpha = 0;

    void add(Pixel pixel, float weight)
    {
        red += pixel.red * weight, green += pixel.green * weight, blue += pixel.blue * weight, alpha += pixel.alpha * weight;
    }
    void addAround(const Bitmap& bitmap, Point at, float weight)
    {
        double x = std::clamp(at.x - 0.5, 0., bitmap.width() - 1.), y = std::clamp(at.y - 0.5, 0., bitmap.height() - 1.);
        int left = int(x), top = int(y), right = std::min(left + 1, bitmap.width() - 1);
        float fx = float(x - left), fy = float(y - top);
        auto upper = bitmap.row(top), lower = bitmap.row(std::min(top + 1, bitmap.height() - 1));
        add(upper[left], weight * (1 - fx) * (1 - fy));
        add(upper[right], weight * fx * (1 - fy));
        add(lower[left], weight * (1 - fx) * fy);
        add(lower[right], weight * fx * fy);
    }
    Pixel pixel() const
    {
        auto whole = [](float value) { return uint8_t(std::min(value + 0.5f, 255.f)); };
        return {whole(red), whole(green), whole(blue), whole(alpha)};
    }
};

void layOver(Pixel& below, Pixel above)
{
    uint8_t shows = 255 - above.alpha;
    below.red = above.red + multiplied(below.red, shows);
    below.green = above.green + multiplied(below.green, shows);
    below.blue = above.blue + multiplied(below.blue, shows);
    below.alpha = above.alpha + multiplied(below.alpha, shows);
}

}

Pixel Pixel::of(Color color, double alpha)
{
    uint8_t a = toByte(alpha);
    return {multiplied(color.red(), a), multiplied(color.green(), a), multiplied(color.blue(), a), a};
}

Color Pixel::color() const
{
    if (alpha == 0)
        return {};
    auto whole = [&](uint8_t channel) { return uint8_t(std::min(255, (channel * 255 + alpha / 2) / alpha)); };
    return Color::of(whole(red), whole(green), whole(blue));
}

Pixel Pixel::faded(double by) const
{
    by = std::clamp(by, 0., 1.);
    auto times = [&](uint8_t channel) { return uint8_t(channel * by + 0.5); };
    return {times(red), times(green), times(blue), times(alpha)};
}

Bitmap::Bitmap(int width, int height)
    : _width(std::max(0, width))
    , _height(std::max(0, height))
{
    if (_width > longestSide || _height > longestSide || int64_t(_width) * _height > mostPixels)
        throw std::length_error("A picture of " + std::to_string(width) + " x " + std::to_string(height) + " is too large.");
    if (_width && _height)
        _pixels = std::make_unique<Pixel[]>(size_t(_width) * _height);
    else
        _width = _height = 0;
}

Bitmap::Bitmap(Bitmap&& other) noexcept
    : _width(std::exchange(other._width, 0))
    , _height(std::exchange(other._height, 0))
    , _pixels(std::move(other._pixels))
{
}

Bitmap& Bitmap::operator=(Bitmap&& other) noexcept
{
    _width = std::exchange(other._width, 0);
    _height = std::exchange(other._height, 0);
    _pixels = std::move(other._pixels);
    return *this;
}

Bitmap Bitmap::clone() const
{
    Bitmap copy(_width, _height);
    std::copy_n(_pixels.get(), size_t(_width) * _height, copy._pixels.get());
    return copy;
}

bool Bitmap::isOpaque() const
{
    for (int y = 0; y < _height; ++y) {
        uint8_t least = 255;
        for (const Pixel& pixel : row(y))
            least &= pixel.alpha;
        if (least != 255)
            return false;
    }
    return true;
}

Pixel Bitmap::pixel(int x, int y) const
{
    return x >= 0 && y >= 0 && x < _width && y < _height ? row(y)[x] : Pixel{};
}

void Bitmap::fill(Color color, double alpha)
{
    std::fill_n(_pixels.get(), size_t(_width) * _height, Pixel::of(color, alpha));
}

void Bitmap::fill(const Rect& box, Color color, double alpha)
{
    auto edge = [](double value, int most) { return int(std::clamp(std::round(value), 0., double(most))); };
    int left = edge(box.x, _width), right = edge(box.right(), _width);
    Pixel pixel = Pixel::of(color, alpha);
    for (int y = edge(box.y, _height), bottom = edge(box.bottom(), _height); y < bottom; ++y)
        std::fill(row(y).begin() + left, row(y).begin() + std::max(left, right), pixel);
}

void Bitmap::draw(const Bitmap& picture, const Transform& transform, bool smooth)
{
    auto back = transform.inverse();
    if (!back || picture.isEmpty())
        return;
    Rect whole{0, 0, double(picture._width), double(picture._height)};
    Rect reached = transform.boundsOf(whole).intersected({0, 0, double(_width), double(_height)});
    // When scaling down, take the average of all that falls into one pixel.
    int samples = smooth ? std::clamp(int(std::ceil(back->scaleAt({reached.x, reached.y}) - 0.01)), 1, 16) : 1;
    for (int y = int(reached.y); y < std::ceil(reached.bottom()); ++y)
        for (int x = int(reached.x); x < std::ceil(reached.right()); ++x) {
            Point at = back->apply({x + 0.5, y + 0.5});
            if (!whole.contains(at))
                continue;
            Pixel pixel;
            if (smooth) {
                Sample sum;
                for (int i = 0; i < samples; ++i)
                    for (int j = 0; j < samples; ++j)
                        sum.addAround(
                            picture, back->apply({x + (j + 0.5) / samples, y + (i + 0.5) / samples}), 1.f / (samples * samples));
                pixel = sum.pixel();
            } else {
                pixel = picture.row(int(at.y))[int(at.x)];
            }
            layOver(row(y)[x], pixel);
        }
}

Bitmap Bitmap::scaled(double factor) const
{
    Bitmap result(int(_width * factor), int(_height * factor));
    result.draw(*this, Transform::scaled(factor, factor));
    return result;
}

}
