#pragma once
#include "display/Texture.h"
#include "display/text/Face.h"
#include "wiring/Scoped.h"
#include <unordered_map>

namespace display {

// A cache of the drawn glyphs of all texts without effects, on shared textures. If there are too many textures, all are dropped
// between two frames, and the visible glyphs are drawn again.
class GlyphPages : public Scoped {
public:
    static constexpr int side = 1024; // of a page, in pixels
    static constexpr int largestGlyph = 160; // one em in pixels; larger texts are drawn as pictures of their own

    struct Cell {
        const Texture* page = nullptr; // null: the glyph is empty
        int16_t left = 0, top = 0; // from the pen to the glyph's corner, in pixels; upwards and to the right
        int16_t x = 0, y = 0, width = 0, height = 0; // on the page, with a clear pixel around
        bool isColored = false;
    };

    GlyphPages();
    // `size` is one em in pixels; `quarter` moves the glyph to the right by so many quarters of a pixel.
    const Cell& cell(const Face&, uint32_t glyph, double size, int quarter);
    // Changes when the cells are dropped: all that was built with them must be built again.
    uint32_t version() const { return _version; }

private:
    struct Key {
        const Face* face;
        uint32_t glyph;
        int32_t size; // in 64ths of a pixel
        int32_t quarter;
        bool operator==(const Key&) const = default;
    };
    struct HashOfKey {
        size_t operator()(const Key&) const;
    };
    struct Row {
        int top, height, used;
    };
    struct Page {
        Ref<Texture> texture;
        std::vector<Row> rows;
        int bottom = 0;
    };

    void startFrame();
    void clear();
    void draw(Cell&);
    static bool findPlace(Page&, Cell&);

    std::unordered_map<Key, Cell, HashOfKey> _cells;
    std::vector<Page> _pages;
    size_t _mostPages = 4;
    bool _isRefilled = true; // a frame has passed since all was dropped
    GlyphPicture _drawn;
    uint32_t _version = 1;
};

}
