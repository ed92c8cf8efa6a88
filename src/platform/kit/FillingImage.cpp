#include "kit/FillingImage.h"
#include "reflect/Describe.h"

namespace kit {

FillingImage::FillingImage(double textureScale)
    : _textureScale(textureScale > 0 && std::isfinite(textureScale) ? textureScale : 1)
{
}

void FillingImage::disposing()
{
    _texture = nullptr;
    _corners.clear();
    DisplayObject::disposing();
}

void FillingImage::outdate()
{
    _isOutdated = true;
    changed();
}

void FillingImage::setWidth(double width)
{
    if (change(_size.width, std::max(width, 0.), "width"))
        outdate();
}

void FillingImage::setHeight(double height)
{
    if (change(_size.height, std::max(height, 0.), "height"))
        outdate();
}

void FillingImage::setTextureScale(double scale)
{
    if (scale > 0 && change(_textureScale, scale, "textureScale"))
        outdate();
}

void FillingImage::setSmoothing(display::Smoothing smoothing)
{
    if (smoothing == _smoothing)
        return;
    _smoothing = smoothing;
    changed();
}

void FillingImage::setColor(Color color)
{
    if (color == _color)
        return;
    _color = color;
    outdate();
}

void FillingImage::show(Ref<display::Texture> texture)
{
    if (isDisposed())
        return;
    if (!_texture && texture && _size == Size())
        _size = {texture->width() * _textureScale, texture->height() * _textureScale};
    _texture = std::move(texture);
    outdate();
}

void FillingImage::validate()
{
    _corners.clear();
    _isOutdated = false;
    if (!_texture)
        return;
    _filledFrom = {_texture->width(), _texture->height()};
    if (!Rect{0, 0, _filledFrom.width, _filledFrom.height}.isEmpty() && _size.width > 0 && _size.height > 0)
        fill();
}

void FillingImage::add(const Rect& place, const Rect& part)
{
    if (place.isEmpty())
        return;
    const display::Pixel color = display::Pixel::of(_color);
    for (double bottom : {0., 1.})
        for (double right : {0., 1.})
            _corners.push_back({float(place.x + place.width * right), float(place.y + place.height * bottom),
                float(part.x + part.width * right), float(part.y + part.height * bottom), color});
}

Rect FillingImage::boundsThrough(const display::Transform& transform) const
{
    return transform.boundsOf({0, 0, _size.width, _size.height});
}

void FillingImage::paint(display::Painter& painter)
{
    if (!_texture)
        return;
    if (_isOutdated || _filledFrom != Size{_texture->width(), _texture->height()})
        validate();
    painter.quads(_corners, _texture.get(), _smoothing);
}

void FillingImage::describe(Describe<FillingImage>& c)
{
    using T = FillingImage;
    c.base<DisplayObject>();
    c.property<&T::textureScale, &T::setTextureScale>();
    c.property(
        "smoothing", [](const T& image) { return std::string(nameOf(image.smoothing())); },
        [](T& image, std::string_view name) { image.setSmoothing(display::smoothingNamed(name)); });
    c.property<&T::color, &T::setColor>();
}

}
