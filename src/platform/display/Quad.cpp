#include "display/Quad.h"
#include "display/Corners.h"
#include "reflect/Describe.h"

namespace display {

Quad::Quad(double width, double height, Color color)
{
    setSize(width, height);
    _colors.fill(color);
    _alphas.fill(1);
    for (int i = 0; i < 4; ++i)
        updateColor(i);
}

void Quad::setSize(double width, double height)
{
    _vertices[1].x = _vertices[3].x = float(width);
    _vertices[2].y = _vertices[3].y = float(height);
    _vertices[0].x = _vertices[0].y = _vertices[1].y = _vertices[2].x = 0;
    changed();
}

void Quad::setColor(Color color)
{
    for (int i = 0; i < 4; ++i)
        setCornerColor(i, color);
}

Point Quad::corner(int i) const
{
    return {_vertices.at(i).x, _vertices.at(i).y};
}

void Quad::setCorner(int i, double x, double y)
{
    Vertex& vertex = _vertices.at(i);
    if (!std::isfinite(x) || !std::isfinite(y) || (vertex.x == float(x) && vertex.y == float(y)))
        return;
    vertex.x = float(x);
    vertex.y = float(y);
    changed();
}

Color Quad::cornerColor(int i) const
{
    return _colors.at(i);
}

void Quad::setCornerColor(int i, Color color)
{
    if (_colors.at(i) == color)
        return;
    _colors[i] = color;
    updateColor(i);
}

double Quad::cornerAlpha(int i) const
{
    return _alphas.at(i);
}

void Quad::setCornerAlpha(int i, double alpha)
{
    alpha = std::clamp(alpha, 0., 1.);
    if (std::isnan(alpha) || _alphas.at(i) == float(alpha))
        return;
    _alphas[i] = float(alpha);
    updateColor(i);
}

void Quad::updateColor(int i)
{
    _vertices[i].color = Pixel::of(_colors[i], _alphas[i]);
    changed();
}

Rect Quad::boundsThrough(const Transform& transform) const
{
    return boundsOf(_vertices, transform);
}

bool Quad::covers(Point at) const
{
    return isInQuad(_vertices, at);
}

void Quad::paint(Painter& painter)
{
    painter.quads(_vertices);
}

void Quad::describe(Describe<Quad>& c)
{
    using T = Quad;
    c.base<DisplayObject>();
    c.property<&T::color, &T::setColor>();
}

}
