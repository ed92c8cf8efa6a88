#include "display/Image.h"
#include "reflect/Describe.h"

namespace display {

Image::Image(Ref<Texture> texture)
    : Quad(0, 0)
{
    _vertices[1].u = _vertices[3].u = _vertices[2].v = _vertices[3].v = 1;
    Image::setTexture(std::move(texture));
}

void Image::setTexture(Ref<Texture> texture)
{
    if (texture == _texture)
        return;
    if (!_texture && corner(3) == Point())
        setSize(texture->width(), texture->height());
    _texture = std::move(texture);
    changed();
}

void Image::setSmoothing(Smoothing smoothing)
{
    if (smoothing == _smoothing)
        return;
    _smoothing = smoothing;
    changed();
}

void Image::setCornerTexture(int i, double u, double v)
{
    Vertex& vertex = _vertices.at(i);
    if (!std::isfinite(u) || !std::isfinite(v) || (vertex.u == float(u) && vertex.v == float(v)))
        return;
    vertex.u = float(u);
    vertex.v = float(v);
    changed();
}

Rect Image::boundsThrough(const Transform& transform) const
{
    return _texture ? Quad::boundsThrough(transform) : transform.boundsOf({});
}

void Image::paint(Painter& painter)
{
    if (_texture)
        painter.quads(_vertices, _texture.get(), _smoothing);
}

void Image::disposing()
{
    _texture = nullptr;
    Quad::disposing();
}

void Image::describe(Describe<Image>& c)
{
    using T = Image;
    c.base<Quad>();
    c.property<&T::texture, &T::setTexture>();
    c.property(
        "smoothing", [](const T& image) { return std::string(nameOf(image.smoothing())); },
        [](T& image, std::string_view name) { image.setSmoothing(smoothingNamed(name)); });
}

}
