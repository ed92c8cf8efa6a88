#include "kit/TiledImage.h"
#include "reflect/Describe.h"

namespace kit {

namespace {
constexpr int mostTiles = 32768;
}

TiledImage::TiledImage(Ref<display::Texture> texture, double textureScale)
    : FillingImage(textureScale)
{
    TiledImage::setTexture(std::move(texture));
}

void TiledImage::setTexture(Ref<display::Texture> texture)
{
    if (texture != shown())
        show(std::move(texture));
}

void TiledImage::fill()
{
    const double tileWidth = shown()->width() * textureScale(), tileHeight = shown()->height() * textureScale();
    int tiles = 0;
    for (double y = 0; y < size().height; y += tileHeight) {
        const double height = std::min(tileHeight, size().height - y);
        for (double x = 0; x < size().width; x += tileWidth) {
            if (++tiles > mostTiles)
                return;
            const double width = std::min(tileWidth, size().width - x);
            add({x, y, width, height}, {0, 0, width / tileWidth, height / tileHeight});
        }
    }
}

void TiledImage::describe(Describe<TiledImage>& c)
{
    c.base<FillingImage>();
    c.property<&TiledImage::texture, &TiledImage::setTexture>();
}

}
