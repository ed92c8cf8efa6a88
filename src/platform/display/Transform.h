#pragma once
#include "base/Geometry.h"
#include <limits>
#include <optional>

namespace display {

// Maps one plane onto another: x' = (a x + c y + tx) / w, y' = (b x + d y + ty) / w with w = px x + py y + pw. Only perspective
// needs the last three; otherwise they are 0, 0 and 1.
class Transform {
public:
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    double px = 0, py = 0, pw = 1;

    static Transform moved(double x, double y) { return {1, 0, 0, 1, x, y}; }
    static Transform scaled(double x, double y) { return {x, 0, 0, y, 0, 0}; }
    static Transform turned(double angle);
    static Transform nowhere() { return {0, 0, 0, 0, 0, 0, 0, 0, -1}; } // every point is behind the camera

    bool isAffine() const { return px == 0 && py == 0 && pw == 1; }
    // True if upright boxes stay upright.
    bool isUpright() const { return isAffine() && ((b == 0 && c == 0) || (a == 0 && d == 0)); }

    Point apply(Point point) const
    {
        Point result{a * point.x + c * point.y + tx, b * point.x + d * point.y + ty};
        return isAffine() ? result : result * (1 / depth(point));
    }
    // The same, but NaN for points behind the camera.
    Point find(Point point) const
    {
        constexpr double none = std::numeric_limits<double>::quiet_NaN();
        return depth(point) > 0 ? apply(point) : Point{none, none};
    }
    // The distance of a point from the camera. Points with 0 or less are behind it and invisible.
    double depth(Point point) const { return px * point.x + py * point.y + pw; }
    // The bounding box of a transformed box, without the part behind the camera.
    Rect boundsOf(const Rect&) const;
    // Nothing if the plane is seen edge-on or has shrunk to nothing.
    std::optional<Transform> inverse() const;
    // The scale near a point: units of the target for each unit of the plane.
    double scaleAt(Point = {}) const;

    bool operator==(const Transform&) const = default;
};

Transform inSpace(const Transform& first, const Transform& then);

// The transform that applies `first`, then `then`.
inline Transform operator*(const Transform& first, const Transform& then)
{
    if (!first.isAffine() || !then.isAffine())
        return inSpace(first, then);
    return {first.a * then.a + first.b * then.c, first.a * then.b + first.b * then.d, first.c * then.a + first.d * then.c,
        first.c * then.b + first.d * then.d, first.tx * then.a + first.ty * then.c + then.tx,
        first.tx * then.b + first.ty * then.d + then.ty};
}

}
