#include "kit/SlicedImage.h"
#include "reflect/Describe.h"

namespace kit {

namespace {

// The borders of the three parts along one axis.
std::array<double, 4> cuts(double begin, double middle, double length)
{
    return {0, begin, begin + middle, length};
}

// The same for an image of a given length.
std::array<double, 4> placesOf(const std::array<double, 4>& cuts, double scale, double length)
{
    double first = cuts[1] * scale, last = (cuts[3] - cuts[2]) * scale;
    double shrink = std::min(1., length / std::max(first + last, length));
    return {0, first * shrink, length - last * shrink, length};
}

// The piece of the texture that a part shows. A stretched part leaves out half a pixel on each side: otherwise the colours of its
// neighbours would bleed into it.
struct Span {
    double begin, length;
};
Span spanOf(const std::array<double, 4>& cuts, size_t part, const std::array<double, 4>& places, double scale, double pixel)
{
    const double length = cuts[part + 1] - cuts[part];
    const bool isStretched = places[part + 1] - places[part] > length * scale * 1.01;
    const double inset = isStretched ? std::min(pixel, length) / 2 : 0;
    return {cuts[part] + inset, length - 2 * inset};
}

}

SlicedTextures::SlicedTextures(Ref<display::Texture> whole, const Rect& grid)
    : _whole(std::move(whole))
{
    if (!_whole)
        throw std::invalid_argument("there is no texture to slice");
    auto inside = [](double value, double most) { return std::isfinite(value) ? std::clamp(value, 0., most) : 0; };
    const double width = _whole->width(), height = _whole->height();
    _grid.x = inside(grid.x, width);
    _grid.y = inside(grid.y, height);
    _grid.width = inside(grid.right(), width) - _grid.x;
    _grid.height = inside(grid.bottom(), height) - _grid.y;
}

void SlicedTextures::disposing()
{
    _whole = nullptr;
    _regions = {};
    Object::disposing();
}

Ref<display::Texture> SlicedTextures::region(int column, int row) const
{
    Ref<display::Texture>& region = _regions.at(size_t(row * 3 + column));
    if (!region) {
        const double scale = _whole->scale();
        auto x = cuts(_grid.x, _grid.width, _whole->width()), y = cuts(_grid.y, _grid.height, _whole->height());
        region = _whole->part(
            {x[column] * scale, y[row] * scale, (x[column + 1] - x[column]) * scale, (y[row + 1] - y[row]) * scale});
    }
    return region;
}

Scale9Textures::Scale9Textures(Ref<display::Texture> whole, const Rect& grid)
    : SlicedTextures(std::move(whole), grid)
{
}

Scale3Textures::Scale3Textures(Ref<display::Texture> whole, double first, double second, Direction direction)
    : SlicedTextures(whole,
        direction == Direction::Horizontal ? Rect{first, 0, second, whole->height()} : Rect{0, first, whole->width(), second})
{
}

void SlicedImage::disposing()
{
    _textures = nullptr;
    FillingImage::disposing();
}

void SlicedImage::setTextures(Ref<SlicedTextures> textures)
{
    if (textures == _textures || isDisposed())
        return;
    _textures = std::move(textures);
    show(_textures ? _textures->whole() : nullptr);
}

Size SlicedImage::borders() const
{
    if (!_textures)
        return {};
    const Rect& grid = _textures->grid();
    const display::Texture& whole = *_textures->whole();
    return {(whole.width() - grid.width) * textureScale(), (whole.height() - grid.height) * textureScale()};
}

void SlicedImage::fill()
{
    const double width = shown()->width(), height = shown()->height(), pixel = 1 / shown()->scale();
    const Rect& grid = _textures->grid();
    const auto u = cuts(grid.x, grid.width, width), v = cuts(grid.y, grid.height, height);
    const auto x = placesOf(u, textureScale(), size().width), y = placesOf(v, textureScale(), size().height);
    for (size_t row = 0; row < 3; ++row) {
        const Span rows = spanOf(v, row, y, textureScale(), pixel);
        for (size_t column = 0; column < 3; ++column) {
            const Span columns = spanOf(u, column, x, textureScale(), pixel);
            add({x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]},
                {columns.begin / width, rows.begin / height, columns.length / width, rows.length / height});
        }
    }
}

Scale9Image::Scale9Image(Ref<Scale9Textures> textures, double textureScale)
    : SlicedImage(textureScale)
{
    setTextures(std::move(textures));
}

void Scale9Image::describe(Describe<Scale9Image>& c)
{
    c.base<FillingImage>();
    c.property<&Scale9Image::textures, &Scale9Image::setTextures>();
}

Scale3Image::Scale3Image(Ref<Scale3Textures> textures, double textureScale)
    : SlicedImage(textureScale)
{
    setTextures(std::move(textures));
}

void Scale3Image::describe(Describe<Scale3Image>& c)
{
    c.base<FillingImage>();
    c.property<&Scale3Image::textures, &Scale3Image::setTextures>();
}

}
