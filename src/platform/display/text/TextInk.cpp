#include "display/text/TextInk.h"
#include "display/text/Face.h"
#include "display/text/Fonts.h"
#include "display/text/GlyphPages.h"

namespace display {

namespace {

// A text whose scale is changing is only made anew if it appears larger or smaller by this factor.
constexpr double coarsest = 1.25;

bool isFar(double one, double other)
{
    return one > other * coarsest || other > one * coarsest;
}

bool isSame(double one, double other)
{
    return std::abs(one - other) <= other * 1e-4;
}

// The larger of the two directions, so that a stretched text stays sharp.
double scaleOf(const Transform& place)
{
    return place.isAffine() ? std::max(std::hypot(place.a, place.b), std::hypot(place.c, place.d)) : place.scaleAt();
}

double largestSize(const TextLayout& layout)
{
    double size = 0;
    for (const TextStyle& style : layout.text.styles)
        size = std::max(size, style.size);
    return size;
}

}

void snapToPixels(Painter& painter, Point corner)
{
    const Transform& place = painter.transform();
    if (!place.isUpright() || place.b != 0 || place.a == 0 || place.d == 0)
        return;
    Point pixel = place.apply(corner);
    painter.place(Transform::moved((std::round(pixel.x) - pixel.x) / place.a, (std::round(pixel.y) - pixel.y) / place.d));
}

void TextInk::dry()
{
    _quads.clear();
    _picture = nullptr;
    _pictureResolution = 0;
}

bool TextInk::paint(Painter& painter, const TextLayout& layout, Size box, const TextEffects& effects, Fonts& fonts)
{
    double scale = scaleOf(painter.transform());
    if (!(scale > 0) || !std::isfinite(scale) || layout.glyphs().empty())
        return true;
    bool isPicture = !effects.isEmpty() || largestSize(layout) * scale > GlyphPages::largestGlyph;
    chooseResolution(scale, isPicture);
    if (isPicture)
        paintPicture(painter, layout, box, effects, fonts.pictures());
    else
        _quads.paint(painter, layout, fonts.pages(), _resolution);
    return isSame(scale, _resolution);
}

void TextInk::chooseResolution(double scale, bool isPicture)
{
    double last = std::exchange(_lastScale, scale);
    bool isStill = isSame(scale, last);
    // Glyphs are made anew at once. A picture is expensive: it must be too coarse or too fine in two drawings.
    if (!_resolution || isStill || (isFar(scale, _resolution) && (!isPicture || isFar(last, _resolution))))
        _resolution = scale;
}

void TextInk::paintPicture(
    Painter& painter, const TextLayout& layout, Size box, const TextEffects& effects, TextPictures& pictures)
{
    if (_pictureResolution != _resolution || _pictures != pictures.version()) {
        _pictureResolution = _resolution;
        _pictures = pictures.version();
        _picture = nullptr;
        _picture = pictures.picture(layout, box, effects, _resolution);
    }
    if (!_picture)
        return;
    const Texture& texture = *_picture->texture;
    Point corner = _picture->corner;
    Painter::Saved saved(painter);
    bool isSharp = isSame(painter.transform().a, texture.scale()) && isSame(painter.transform().d, texture.scale());
    if (isSharp)
        snapToPixels(painter, corner);
    std::array<Vertex, 4> vertices;
    for (int index = 0; index < 4; ++index) {
        float right = float(index & 1), down = float(index >> 1);
        vertices[index] = {float(corner.x + right * texture.width()), float(corner.y + down * texture.height()), right, down};
    }
    painter.quads(vertices, &texture, isSharp ? Smoothing::None : Smoothing::Bilinear);
}

}
