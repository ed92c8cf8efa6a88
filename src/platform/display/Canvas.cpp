#include "display/Canvas.h"
#include "display/Corners.h"
#include "reflect/Describe.h"
#include <numbers>

namespace display {

namespace {

constexpr size_t mostCorners = 10000;

bool isFinite(Point point)
{
    return std::isfinite(point.x) && std::isfinite(point.y);
}

}

void Canvas::clear()
{
    _fill = {255, 255, 255, 255};
    if (_shapes.empty())
        return;
    _shapes.clear();
    changed();
}

void Canvas::beginFill(Color color, double alpha)
{
    _fill = Pixel::of(color, alpha);
}

void Canvas::circle(double x, double y, double radius)
{
    if (isFinite({x, y}) && std::isfinite(radius) && radius > 0)
        add({_fill, {{x, y}}, radius});
}

void Canvas::rectangle(const Rect& box)
{
    polygon({{box.x, box.y}, {box.right(), box.y}, {box.right(), box.bottom()}, {box.x, box.bottom()}});
}

void Canvas::polygon(std::vector<Point> corners)
{
    if (corners.size() >= 3 && corners.size() <= mostCorners && std::ranges::all_of(corners, isFinite))
        add({_fill, std::move(corners)});
}

void Canvas::add(Shape shape)
{
    build(shape);
    _shapes.push_back(std::move(shape));
    changed();
}

void Canvas::build(Shape& shape) const
{
    std::vector<Point> corners = shape.corners;
    if (shape.radius > 0) {
        double pixels = shape.radius * _finest;
        int count = pixels > 0.5 ? int(std::ceil(std::numbers::pi / std::acos(1 - 0.25 / pixels))) : 0;
        count = std::clamp(count, 8, 4096);
        corners.resize(count);
        for (int i = 0; i < count; ++i) {
            double angle = 2 * std::numbers::pi * i / count;
            corners[i] = shape.corners[0] + Point{std::cos(angle), std::sin(angle)} * shape.radius;
        }
    }
    shape.vertices.clear();
    for (Point corner : corners)
        shape.vertices.push_back({float(corner.x), float(corner.y), 0, 0, shape.color});
    shape.indices = triangulate(corners);
}

Rect Canvas::boundsThrough(const Transform& transform) const
{
    std::optional<Rect> all;
    for (const Shape& shape : _shapes) {
        Rect box = boundsOf(shape.vertices, transform);
        if (shape.radius > 0 && transform.isAffine()) {
            Point centre = transform.apply(shape.corners[0]);
            double x = std::hypot(transform.a, transform.c) * shape.radius,
                   y = std::hypot(transform.b, transform.d) * shape.radius;
            box = {centre.x - x, centre.y - y, 2 * x, 2 * y};
        }
        all = all ? all->united(box) : box;
    }
    return all.value_or(transform.boundsOf({}));
}

bool Canvas::covers(Point at) const
{
    return std::ranges::any_of(_shapes, [&](const Shape& shape) {
        if (shape.radius > 0)
            return std::hypot(at.x - shape.corners[0].x, at.y - shape.corners[0].y) < shape.radius;
        bool isInside = false;
        Point from = shape.corners.back();
        for (Point to : shape.corners) {
            if ((from.y > at.y) != (to.y > at.y) && at.x < from.x + (to.x - from.x) * (at.y - from.y) / (to.y - from.y))
                isInside = !isInside;
            from = to;
        }
        return isInside;
    });
}

void Canvas::paint(Painter& painter)
{
    if (double scale = painter.scale(); scale > _finest && scale < 1000) {
        _finest = std::exp2(std::ceil(std::log2(scale)));
        for (Shape& shape : _shapes)
            if (shape.radius > 0)
                build(shape);
    }
    for (const Shape& shape : _shapes)
        painter.triangles(shape.vertices, shape.indices);
}

void Canvas::describe(Describe<Canvas>& c)
{
    c.base<DisplayObject>();
}

}
