#pragma once
#include "base/Geometry.h"
#include <limits>
#include <optional>

namespace display {

// Maps one plane onto another: x' = (a x + c y + tx) / w, y' = (b x + d y + ty) / w with w = px x + py y + pw. Flat placement
// leaves the last three at 0, 0 and 1; a plane seen in perspective uses them all.
class Transform {
public:
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    double px = 0, py = 0, pw = 1;

    static Transform moved(double x, double y) { return {1, 0, 0, 1, x, y}; }
    static Transform scaled(double x, double y) { return {x, 0, 0, y, 0, 0}; }
    static Transform turned(double angle);
    static Transform nowhere() { return {0, 0, 0, 0, 0, 0, 0, 0, -1}; } // where every point lies behind the eye

    bool isAffine() const { return px == 0 && py == 0 && pw == 1; }
    // Upright boxes stay upright.
    bool isUpright() const { return isAffine() && ((b == 0 && c == 0) || (a == 0 && d == 0)); }

    Point apply(Point point) const
    {
        Point result{a * point.x + c * point.y + tx, b * point.x + d * point.y + ty};
        return isAffine() ? result : result * (1 / depth(point));
    }
    // The same, but what lies behind the eye has no place: its numbers are none.
    Point find(Point point) const
    {
        constexpr double none = std::numeric_limits<double>::quiet_NaN();
        return depth(point) > 0 ? apply(point) : Point{none, none};
    }
    // How far away a point of the plane is; 0 and less lies behind the eye and shows nowhere.
    double depth(Point point) const { return px * point.x + py * point.y + pw; }
    // The upright box around a box of the plane, without what lies behind the eye.
    Rect boundsOf(const Rect&) const;
    // None when the plane is seen edge-on.
    std::optional<Transform> inverse() const;
    // How many units of the target one unit of the plane covers near a point.
    double scaleAt(Point = {}) const;

    bool operator==(const Transform&) const = default;
};

Transform inSpace(const Transform& first, const Transform& then);

// First one, then the other.
inline Transform operator*(const Transform& first, const Transform& then)
{
    if (!first.isAffine() || !then.isAffine())
        return inSpace(first, then);
    return {first.a * then.a + first.b * then.c, first.a * then.b + first.b * then.d, first.c * then.a + first.d * then.c,
        first.c * then.b + first.d * then.d, first.tx * then.a + first.ty * then.c + then.tx,
        first.tx * then.b + first.ty * then.d + then.ty};
}

}
