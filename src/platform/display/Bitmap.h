#pragma once
#include "base/Geometry.h"
#include <cstdint>
#include <memory>
#include <span>

namespace display {

class Transform;

// The colours are premultiplied by alpha.
struct Pixel {
    uint8_t red = 0, green = 0, blue = 0, alpha = 0;

    static Pixel of(Color, double alpha = 1);
    Color color() const; // as it was before it was multiplied by alpha
    Pixel faded(double alpha) const;
    bool operator==(const Pixel&) const = default;
};

// A picture in memory. It belongs to one thread at a time and is copied only by clone().
class Bitmap {
public:
    Bitmap() = default;
    Bitmap(int width, int height); // transparent; std::length_error above longestSide or mostPixels
    Bitmap(Bitmap&&) noexcept;
    Bitmap& operator=(Bitmap&&) noexcept;
    Bitmap clone() const;

    int width() const { return _width; }
    int height() const { return _height; }
    bool isEmpty() const { return !_pixels; }
    bool isOpaque() const;

    Pixel pixel(int x, int y) const; // transparent outside
    std::span<Pixel> row(int y) { return {_pixels.get() + size_t(y) * _width, size_t(_width)}; }
    std::span<const Pixel> row(int y) const { return {_pixels.get() + size_t(y) * _width, size_t(_width)}; }
    const uint8_t* bytes() const { return reinterpret_cast<const uint8_t*>(_pixels.get()); } // red, green, blue, alpha

    void fill(Color, double alpha = 1);
    void fill(const Rect&, Color, double alpha = 1); // replaces the pixels, without blending
    // Draws another picture over this one.
    void draw(const Bitmap&, const Transform&, bool smooth = true);
    Bitmap scaled(double factor) const; // each side is cut to whole pixels

private:
    int _width = 0, _height = 0;
    std::unique_ptr<Pixel[]> _pixels;
};

// The largest pictures that the game accepts.
inline constexpr int longestSide = 8192;
inline constexpr int64_t mostPixels = 32'000'000;

}
