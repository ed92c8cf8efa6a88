#include "ui/controls/ZAZTiledImage.h"
#include "reflect/Describe.h"

namespace ui::controls {

void ZAZTiledImage::setTileMode(TileMode mode)
{
    _mode = mode;
    fitTiles();
}

void ZAZTiledImage::setTexture(Ref<display::Texture> texture)
{
    TiledImage::setTexture(std::move(texture));
    fitTiles();
}

void ZAZTiledImage::setWidth(double width)
{
    TiledImage::setWidth(width);
    if (isSet(width))
        _explicitSize.width = width;
    fitTiles();
}

void ZAZTiledImage::setHeight(double height)
{
    TiledImage::setHeight(height);
    if (isSet(height))
        _explicitSize.height = height;
    fitTiles();
}

void ZAZTiledImage::fitTiles()
{
    if (!texture())
        return;
    if (_mode == TileMode::Horizontal)
        setTextureScale(_explicitSize.height / texture()->height());
    else if (_mode == TileMode::Vertical)
        setTextureScale(_explicitSize.width / texture()->width());
}

void ZAZTiledImage::setDeferredTexture(bool isDeferred)
{
    if (std::exchange(_isDeferred, isDeferred) != isDeferred)
        changed();
}

void ZAZTiledImage::validate()
{
    if (!_isDeferred)
        TiledImage::validate();
}

void ZAZTiledImage::describe(Describe<ZAZTiledImage>& c)
{
    using T = ZAZTiledImage;
    c.base<TiledImage>();
    c.property<&T::tileMode, &T::setTileMode>();
    c.property<&T::deferredTexture, &T::setDeferredTexture>();
    c.readOnly<[](const T& image) { return image.texture() ? image.texture()->width() : unset; }>("textureWidth");
    c.readOnly<[](const T& image) { return image.texture() ? image.texture()->height() : unset; }>("textureHeight");
}

}
