/*
 * Turns a laid out text into textured quads and passes them to the painter in batches of one page
 * each. paint() keeps the quads and builds them again only when fits() finds that they no longer
 * match. If a glyph's pixels fall exactly on those of the target, the text is sharp: it is aligned
 * to the pixel grid and drawn without smoothing. Otherwise glyphs keep their exact places and are
 * smoothed.
 */
#include "display/text/GlyphQuads.h"
#include "display/text/GlyphPages.h"

namespace display {

namespace {

// True when a pixel of a glyph covers exactly one pixel of the picture.
bool isOneToOne(const Transform& place, double resolution)
{
    // The tolerance grows with the resolution. At 2 pixels per point the scale may be off by
    // 0.0002, which is 0.2 pixels over 1000 points.
    double most = resolution * 1e-4;
    return place.isAffine() && place.b == 0 && place.c == 0 && std::abs(place.a - resolution) < most
        && std::abs(place.d - resolution) < most;
}

bool isWhole(double distance)
{
    return std::abs(distance - std::round(distance)) < 1e-3;
}

}

void GlyphQuads::paint(Painter& painter, const TextLayout& layout, GlyphPages& pages, double resolution)
{
    const Transform& place = painter.transform();
    bool isSharp = isOneToOne(place, resolution);
    if (!fits(place, isSharp, resolution, pages.version())) {
        // build() reads _isSharp and _resolution, so they are set before it.
        _isSharp = isSharp;
        _resolution = resolution;
        _place = place;
        _pages = pages.version();
        build(layout, pages, place);
    }
    for (size_t batch = 0; batch < _batches.size(); ++batch) {
        size_t begin = _batches[batch].begin;
        size_t end = batch + 1 < _batches.size() ? _batches[batch + 1].begin : _vertices.size();
        painter.quads({&_vertices[begin], end - begin}, _batches[batch].page, _isSharp ? Smoothing::None : Smoothing::Bilinear);
    }
}

bool GlyphQuads::fits(const Transform& place, bool isSharp, double resolution, uint32_t pages) const
{
    if (_pages != pages || _isSharp != isSharp || _resolution != resolution)
        return false;
    // After a move by whole pixels the glyphs need the same quarters, so the painter's transform
    // alone moves them: from 10.25 to 13.25 the quads stay, to 10.5 they don't. Comparing with the
    // place of the last build keeps tiny moves from adding up.
    return !isSharp || (isWhole(place.tx - _place.tx) && isWhole(place.ty - _place.ty));
}

void GlyphQuads::build(const TextLayout& layout, GlyphPages& pages, const Transform& place)
{
    _vertices.clear();
    _batches.clear();
    // The text's position in pixels. It only matters for sharp texts.
    double left = _isSharp ? place.tx : 0, top = _isSharp ? place.ty : 0;
    // Underlines are added first, so the glyphs are painted over them.
    for (const TextLayout::Underline& line : layout.underlines()) {
        double thickness = line.thickness, middle = line.middle;
        if (_isSharp) {
            // A whole number of pixels, at least one: at resolution 2, 0.7 points become 1 pixel
            // or 0.5 points. Then the upper edge is moved to a whole pixel of the target.
            thickness = std::max(1., std::round(thickness * _resolution)) / _resolution;
            middle = (std::round((middle - thickness / 2) * _resolution + top) - top) / _resolution + thickness / 2;
        }
        add(nullptr, {line.left, middle - thickness / 2, line.width, thickness}, {}, Pixel::of(line.color));
    }

    for (const TextLayout::Glyph& glyph : layout.glyphs()) {
        const TextLayout::Run& run = layout.runs()[glyph.run];
        const TextStyle& style = layout.text.styles[run.style];
        double x = glyph.x * _resolution + left, y = glyph.y * _resolution + top;
        int quarter = 0;
        if (_isSharp) { // the base line on a whole pixel, each glyph at the closest quarter of one
            // 10.9 becomes pixel 11 with quarter 0, and 10.3 pixel 10 with quarter 1. Rounding
            // down keeps the quarter from 0 to 3 left of zero too: -0.3 gives pixel -1 with
            // quarter 3.
            double quarters = std::round(x * 4);
            x = std::floor(quarters / 4);
            quarter = int(quarters - x * 4);
            y = std::round(y);
        }
        const GlyphPages::Cell& cell = pages.cell(*run.face, glyph.id, style.size * _resolution, quarter);
        if (!cell.page)
            continue;
        // The transparent pixel around each glyph softens its edges. Sharp texts don't need it.
        int rim = _isSharp ? 1 : 0;
        // The text's position is taken off again, because the painter's transform adds it.
        // cell.top counts upwards while y grows downwards, so it is subtracted.
        Rect box{(x - left + cell.left + rim) / _resolution, (y - top - cell.top + rim) / _resolution,
            (cell.width - 2 * rim) / _resolution, (cell.height - 2 * rim) / _resolution};
        constexpr double side = GlyphPages::side;
        Rect part{(cell.x + rim) / side, (cell.y + rim) / side, (cell.width - 2 * rim) / side, (cell.height - 2 * rim) / side};
        // White leaves the own colors of a colored glyph as they are.
        add(cell.page, box, part, cell.isColored ? Pixel{255, 255, 255, 255} : Pixel::of(style.color));
    }
}

void GlyphQuads::add(const Texture* page, const Rect& box, const Rect& part, Pixel color)
{
    // Only neighbors share a batch, which keeps the order of painting; a page can therefore occur
    // in several batches.
    if (_batches.empty() || _batches.back().page != page)
        _batches.push_back({page, _vertices.size()});
    for (double down : {0., 1.})
        for (double right : {0., 1.})
            _vertices.push_back({float(box.x + right * box.width), float(box.y + down * box.height),
                float(part.x + right * part.width), float(part.y + down * part.height), color});
}

}
