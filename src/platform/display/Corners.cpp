#include "display/Corners.h"

namespace display {

namespace {

// Positive if c is to the right of the line from a to b, with y pointing down.
double turn(Point a, Point b, Point c)
{
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

bool isInTriangle(Point at, Point a, Point b, Point c)
{
    double first = turn(a, b, at), second = turn(b, c, at), third = turn(c, a, at);
    return (first >= 0 && second >= 0 && third >= 0) || (first <= 0 && second <= 0 && third <= 0);
}

}

Rect boundsOf(std::span<const Vertex> corners, const Transform& transform)
{
    if (corners.empty())
        return transform.boundsOf({});
    const Transform flat = transform.isAffine() ? transform : Transform();
    double left = INFINITY, top = INFINITY, right = -INFINITY, bottom = -INFINITY;
    for (const Vertex& corner : corners) {
        double x = flat.a * corner.x + flat.c * corner.y + flat.tx, y = flat.b * corner.x + flat.d * corner.y + flat.ty;
        left = std::min(left, x), right = std::max(right, x);
        top = std::min(top, y), bottom = std::max(bottom, y);
    }
    Rect box{left, top, right - left, bottom - top};
    return transform.isAffine() ? box : transform.boundsOf(box);
}

bool isInQuad(std::span<const Vertex, 4> corners, Point at)
{
    auto corner = [&](int i) { return Point{corners[i].x, corners[i].y}; };
    return isInTriangle(at, corner(0), corner(1), corner(2)) || isInTriangle(at, corner(2), corner(1), corner(3));
}

// Cuts off one "ear" after another: a convex corner whose triangle contains no other corner.
std::vector<uint16_t> triangulate(std::span<const Point> corners)
{
    std::vector<uint16_t> triangles;
    size_t count = corners.size();
    if (count < 3 || count > UINT16_MAX)
        return triangles;
    double area = 0;
    for (size_t i = 0; i < count; ++i)
        area += turn({}, corners[i], corners[(i + 1) % count]);
    std::vector<uint16_t> previous(count), next(count);
    for (size_t i = 0; i < count; ++i) {
        size_t before = (i + count - 1) % count, after = (i + 1) % count;
        previous[i] = uint16_t(area < 0 ? after : before);
        next[i] = uint16_t(area < 0 ? before : after);
    }
    auto isHollow = [&](size_t i) { return turn(corners[previous[i]], corners[i], corners[next[i]]) < 0; };
    std::vector<uint16_t> hollow; // concave corners: only these can lie in an ear
    for (size_t i = 0; i < count; ++i)
        if (isHollow(i))
            hollow.push_back(uint16_t(i));
    auto isEar = [&](size_t i) {
        Point a = corners[previous[i]], b = corners[i], c = corners[next[i]];
        if (turn(a, b, c) < 0)
            return false;
        return std::ranges::none_of(hollow, [&](uint16_t other) {
            Point at = corners[other];
            return at != a && at != b && at != c && isInTriangle(at, a, b, c);
        });
    };
    triangles.reserve((count - 2) * 3);
    size_t at = 0, refused = 0;
    for (size_t left = count; left > 2;) {
        if (refused < left && !isEar(at)) { // a polygon that crosses itself may have no ear: cut off any corner
            at = next[at];
            ++refused;
            continue;
        }
        if (turn(corners[previous[at]], corners[at], corners[next[at]]) != 0)
            triangles.insert(triangles.end(), {previous[at], uint16_t(at), next[at]});
        next[previous[at]] = next[at];
        previous[next[at]] = previous[at];
        std::erase_if(hollow, [&](uint16_t other) { return other == at || !isHollow(other); });
        at = next[next[at]]; // skip the neighbour for now: this gives wide triangles instead of a fan of narrow ones
        refused = 0;
        --left;
    }
    return triangles;
}

}
