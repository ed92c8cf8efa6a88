/*
 * Draws each glyph once per size and quarter of a pixel and packs the pictures in rows on shared
 * textures. cell() has the face draw a new glyph into the buffer _drawn, and draw() copies it to a
 * place on the last page. Cells are dropped all together, never singly, and the version then tells
 * their users to build again.
 */
#include "display/text/GlyphPages.h"
#include "time/MainLoop.h"

namespace display {

namespace {

// Rows are a little higher than their first glyph, so that others fit too.
constexpr int rowStep = 4;

}

size_t GlyphPages::HashOfKey::operator()(const Key& key) const
{
    uint64_t hash = reinterpret_cast<uintptr_t>(key.face) >> 4;
    // The quarter fills the lowest 2 bits, the size the next 32 and the glyph those above, so they
    // don't overlap.
    hash = hash * 0x9E3779B97F4A7C15 + (uint64_t(key.glyph) << 34 | uint64_t(uint32_t(key.size)) << 2 | uint64_t(key.quarter));
    hash *= 0x9E3779B97F4A7C15;
    return hash ^ hash >> 32;
}

GlyphPages::GlyphPages()
{
    mainLoop().on(MainLoop::Input, bind([this] { startFrame(); }));
}

void GlyphPages::startFrame()
{
    // A single frame has needed this many pages: raise the limit, because otherwise each frame would draw them all again.
    if (!std::exchange(_isRefilled, true))
        _mostPages = std::max<size_t>(4, 2 * _pages.size());
    // If the first frame after a clear fills 5 pages, the limit becomes 10 and the eleventh page
    // leads to the next clear.
    if (_pages.size() > _mostPages)
        clear();
}

void GlyphPages::clear()
{
    _cells.clear();
    _pages.clear();
    _isRefilled = false;
    ++_version;
}

const GlyphPages::Cell& GlyphPages::cell(const Face& face, uint32_t glyph, double size, int quarter)
{
    Key key{&face, glyph, int32_t(std::lround(size * 64)), quarter};
    if (auto known = _cells.find(key); known != _cells.end())
        return known->second;
    Cell cell;
    // An empty glyph is kept too, with a null page, so blanks aren't tried again.
    if (face.draw(glyph, size, quarter / 4., _drawn))
        draw(cell);
    // The reference stays valid while other cells are added, until clear().
    return _cells.emplace(key, cell).first->second;
}

void GlyphPages::draw(Cell& cell)
{
    int width = std::min(_drawn.width, side - 2), height = std::min(_drawn.height, side - 2);
    cell.left = int16_t(_drawn.left - 1);
    cell.top = int16_t(_drawn.top + 1);
    cell.width = int16_t(width + 2);
    cell.height = int16_t(height + 2);
    cell.isColored = _drawn.isColored;
    // A new page has room for any cell, because the size was cut to fit a page with its rim.
    if (_pages.empty() || !findPlace(_pages.back(), cell)) {
        Ref<Texture> texture = Texture::empty(side, side);
        texture->onRestore = bind([this] { clear(); });
        findPlace(_pages.emplace_back(Page{std::move(texture)}), cell);
    }
    cell.page = _pages.back().texture.get();

    Bitmap bitmap(cell.width, cell.height);
    for (int y = 0; y < height; ++y) {
        Pixel* pixel = &bitmap.row(y + 1)[1];
        const uint8_t* drawn = &_drawn.pixels[size_t(y) * _drawn.width * (_drawn.isColored ? 4 : 1)];
        // A plain glyph has its coverage in all four channels, which makes it premultiplied white,
        // to be colored by the vertices.
        for (int x = 0; x < width; ++x, ++pixel, drawn += _drawn.isColored ? 4 : 1)
            *pixel = _drawn.isColored ? Pixel{drawn[2], drawn[1], drawn[0], drawn[3]} : Pixel{*drawn, *drawn, *drawn, *drawn};
    }
    _pages.back().texture->replace(cell.x, cell.y, bitmap);
}

bool GlyphPages::findPlace(Page& page, Cell& cell)
{
    Row* best = nullptr;
    for (Row& row : page.rows)
        if (row.height >= cell.height && row.height <= cell.height + 2 * rowStep && side - row.used >= cell.width
            && (!best || row.height < best->height))
            best = &row;
    if (!best) {
        // Heights are rounded up to a multiple of 4: a cell of 21 opens a row of 24. Later cells
        // use a row only if it is at most 8 higher than they are, to waste little space.
        int height = std::min((cell.height + rowStep - 1) / rowStep * rowStep, side);
        if (page.bottom + height > side)
            return false;
        best = &page.rows.emplace_back(Row{page.bottom, height, 0});
        page.bottom += height;
    }
    cell.x = int16_t(best->used);
    cell.y = int16_t(best->top);
    best->used += cell.width;
    return true;
}

}
