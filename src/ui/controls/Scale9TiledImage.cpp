#include "ui/controls/Scale9TiledImage.h"
#include "reflect/Describe.h"
#include <stdexcept>

namespace ui::controls {

namespace {

constexpr double sliver = 1e-10; // smaller rests get no copy
constexpr int mostTiles = 32768;

double copies(double length, double tile)
{
    const double count = std::ceil(length / tile - sliver);
    return std::isfinite(count) && tile > 0 ? count : 0;
}

double snapped(double length, double borders, double middle)
{
    return middle > 0 ? borders + copies(length - borders, middle) * middle : length;
}

// The three parts of the image along one axis: position and length in the image and in the texture.
struct Part {
    double begin, length, textureBegin, textureLength;
};
std::array<Part, 3> partsOf(double size, double whole, double gridBegin, double gridLength, double scale)
{
    const double gridEnd = gridBegin + gridLength;
    double before = gridBegin * scale, after = (whole - gridEnd) * scale, middle = size - before - after;
    if (middle < 0) {
        before += middle / 2;
        after += middle / 2;
    }
    // Without enough space, the first part begins outside of the image. Existing art relies on that.
    return {Part{before - gridBegin * scale, before, 0, gridBegin}, {before, middle, gridBegin, gridLength},
        {size - after, after, gridEnd, whole - gridEnd}};
}

}

Scale9TiledImage::Scale9TiledImage(Ref<kit::Scale9Textures> textures, double textureScale)
    : SlicedImage(textureScale)
{
    setTextures(std::move(textures));
}

void Scale9TiledImage::setTextures(Ref<kit::Scale9Textures> textures)
{
    if (!textures)
        throw std::invalid_argument("Scale9Image textures cannot be null.");
    SlicedImage::setTextures(std::move(textures));
}

void Scale9TiledImage::setWidth(double width)
{
    const Rect& grid = _textures->grid();
    SlicedImage::setWidth(_snaps ? snapped(width, _textures->whole()->width() - grid.width, grid.width) : width);
}

void Scale9TiledImage::setHeight(double height)
{
    const Rect& grid = _textures->grid();
    SlicedImage::setHeight(_snaps ? snapped(height, _textures->whole()->height() - grid.height, grid.height) : height);
}

void Scale9TiledImage::readjustSize()
{
    setWidth(_textures->whole()->width() * textureScale());
    setHeight(_textures->whole()->height() * textureScale());
}

void Scale9TiledImage::setSnap(bool snaps)
{
    if (std::exchange(_snaps, snaps) == snaps || !snaps)
        return;
    setWidth(size().width);
    setHeight(size().height);
}

void Scale9TiledImage::fill()
{
    const double width = shown()->width(), height = shown()->height(), scale = textureScale();
    const Rect& grid = _textures->grid();
    int tiles = 0;
    for (const Part& row : partsOf(size().height, height, grid.y, grid.height, scale)) {
        for (const Part& column : partsOf(size().width, width, grid.x, grid.width, scale)) {
            const double tileWidth = column.textureLength * scale, tileHeight = row.textureLength * scale;
            const double columns = copies(column.length, tileWidth), rows = copies(row.length, tileHeight);
            for (double y = 0; y < rows; ++y) {
                for (double x = 0; x < columns; ++x) {
                    if (++tiles > mostTiles)
                        return;
                    const double shownWidth = std::min(tileWidth, column.length - x * tileWidth);
                    const double shownHeight = std::min(tileHeight, row.length - y * tileHeight);
                    add({column.begin + x * tileWidth, row.begin + y * tileHeight, shownWidth, shownHeight},
                        {column.textureBegin / width, row.textureBegin / height, shownWidth / scale / width,
                            shownHeight / scale / height});
                }
            }
        }
    }
}

void Scale9TiledImage::describe(Describe<Scale9TiledImage>& c)
{
    using T = Scale9TiledImage;
    c.base<FillingImage>();
    c.property(
        "textures", [](const T& image) { return image.textures(); },
        [](T& image, Ref<kit::Scale9Textures> textures) {
            if (textures) // layouts may set null
                image.setTextures(std::move(textures));
        });
    c.property<&T::snap, &T::setSnap>();
    c.operation<&T::readjustSize>();
}

}
