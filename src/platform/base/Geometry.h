#pragma once
#include <algorithm>
#include <cstdint>

struct Point {
    double x = 0, y = 0;

    Point operator+(Point other) const { return {x + other.x, y + other.y}; }
    Point operator-(Point other) const { return {x - other.x, y - other.y}; }
    Point operator*(double factor) const { return {x * factor, y * factor}; }
    bool operator==(const Point&) const = default;
};

struct Size {
    double width = 0, height = 0;

    bool operator==(const Size&) const = default;
};

// An axis-aligned rectangle. Points on its left and top edge are inside, those on its right and bottom edge aren't.
struct Rect {
    double x = 0, y = 0, width = 0, height = 0;

    double right() const { return x + width; }
    double bottom() const { return y + height; }
    bool isEmpty() const { return !(width > 0 && height > 0); }
    bool contains(Point point) const { return point.x >= x && point.y >= y && point.x < right() && point.y < bottom(); }

    // The common area; empty if the rectangles don't overlap.
    Rect intersected(const Rect& other) const
    {
        double left = std::max(x, other.x), top = std::max(y, other.y);
        return {left, top, std::max(0., std::min(right(), other.right()) - left),
            std::max(0., std::min(bottom(), other.bottom()) - top)};
    }
    // The smallest rectangle around both. Empty rectangles are ignored.
    Rect united(const Rect& other) const
    {
        if (isEmpty())
            return other;
        if (other.isEmpty())
            return *this;
        double left = std::min(x, other.x), top = std::min(y, other.y);
        return {left, top, std::max(right(), other.right()) - left, std::max(bottom(), other.bottom()) - top};
    }
    bool operator==(const Rect&) const = default;
};

// 0xRRGGBB
struct Color {
    uint32_t rgb = 0;

    constexpr Color() = default;
    constexpr Color(uint32_t rgb)
        : rgb(rgb & 0xFFFFFF)
    {
    }
    constexpr uint8_t red() const { return rgb >> 16; }
    constexpr uint8_t green() const { return rgb >> 8 & 0xFF; }
    constexpr uint8_t blue() const { return rgb & 0xFF; }
    static constexpr Color of(uint8_t red, uint8_t green, uint8_t blue)
    {
        return Color(uint32_t(red) << 16 | uint32_t(green) << 8 | blue);
    }
    constexpr bool operator==(const Color&) const = default;
};
