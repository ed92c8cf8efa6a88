#include "display/Transform.h"
#include <limits>

namespace display {

namespace {

// Planes are cut off at this distance from the camera, because closer points would lie infinitely far out.
constexpr double nearest = 1e-3;

}

Transform Transform::turned(double angle)
{
    double sine = std::sin(angle), cosine = std::cos(angle);
    return {cosine, sine, -sine, cosine, 0, 0};
}

Rect Transform::boundsOf(const Rect& box) const
{
    if (isAffine()) {
        double left = a * box.x, right = a * box.right(), top = c * box.y, bottom = c * box.bottom();
        double x = tx + std::min(left, right) + std::min(top, bottom);
        double width = std::abs(right - left) + std::abs(bottom - top);
        left = b * box.x, right = b * box.right(), top = d * box.y, bottom = d * box.bottom();
        double y = ty + std::min(left, right) + std::min(top, bottom);
        return {x, y, width, std::abs(right - left) + std::abs(bottom - top)};
    }
    const Point corners[]{{box.x, box.y}, {box.right(), box.y}, {box.right(), box.bottom()}, {box.x, box.bottom()}};
    double left = std::numeric_limits<double>::infinity(), top = left, right = -left, bottom = -left;
    auto reach = [&](Point corner) {
        Point shown = apply(corner);
        left = std::min(left, shown.x), right = std::max(right, shown.x);
        top = std::min(top, shown.y), bottom = std::max(bottom, shown.y);
    };
    for (int i = 0; i < 4; ++i) {
        Point from = corners[i], to = corners[(i + 1) % 4];
        double near = depth(from) - nearest, far = depth(to) - nearest;
        if (near >= 0)
            reach(from);
        if ((near < 0) != (far < 0))
            reach(from + (to - from) * (near / (near - far)));
    }
    return left <= right ? Rect{left, top, right - left, bottom - top} : Rect{};
}

std::optional<Transform> Transform::inverse() const
{
    if (isAffine()) {
        double size = a * d - b * c;
        if (size == 0 || !std::isfinite(1 / size))
            return {};
        double f = 1 / size;
        return Transform{d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
    }
    double x = d * pw - ty * py, y = ty * px - b * pw, z = b * py - d * px;
    double size = a * x + c * y + tx * z;
    if (std::abs(size) < 1e-12)
        return {};
    double f = 1 / size;
    return Transform{x * f, y * f, (tx * py - c * pw) * f, (a * pw - tx * px) * f, (c * ty - tx * d) * f, (tx * b - a * ty) * f,
        z * f, (c * px - a * py) * f, (a * d - c * b) * f};
}

double Transform::scaleAt(Point point) const
{
    if (isAffine())
        return std::sqrt(std::abs(a * d - b * c));
    double w = depth(point);
    if (w < nearest)
        return 0;
    Point at = apply(point);
    double ax = a - px * at.x, bx = b - px * at.y, cy = c - py * at.x, dy = d - py * at.y;
    return std::sqrt(std::abs(ax * dy - bx * cy)) / w;
}

Transform inSpace(const Transform& first, const Transform& then)
{
    auto column = [&](double x, double y, double w) {
        return std::array{then.a * x + then.c * y + then.tx * w, then.b * x + then.d * y + then.ty * w,
            then.px * x + then.py * y + then.pw * w};
    };
    auto [a, b, px] = column(first.a, first.b, first.px);
    auto [c, d, py] = column(first.c, first.d, first.py);
    auto [tx, ty, pw] = column(first.tx, first.ty, first.pw);
    return {a, b, c, d, tx, ty, px, py, pw};
}

}
