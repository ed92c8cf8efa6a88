#pragma once
#include "display/Painter.h"
#include "display/text/TextLayout.h"

namespace display {

class GlyphPages;

// The quads of a text without effects. They are built again when the resolution changes, or when a sharp text moves by a part of
// a pixel.
class GlyphQuads {
public:
    // `resolution` is the pixels per point for which the glyphs are drawn. At exactly this scale they are sharp.
    void paint(Painter&, const TextLayout&, GlyphPages&, double resolution);
    void clear() { _pages = 0; } // call this when the text has changed

private:
    struct Batch {
        const Texture* page; // null: underlines
        size_t begin;
    };
    bool fits(const Transform&, bool isSharp, double resolution, uint32_t pages) const;
    void build(const TextLayout&, GlyphPages&, const Transform&);
    void add(const Texture*, const Rect& box, const Rect& part, Pixel);

    std::vector<Vertex> _vertices;
    std::vector<Batch> _batches;
    Transform _place; // for which the quads were built
    bool _isSharp = false;
    double _resolution = 0;
    uint32_t _pages = 0; // the version of the pages; 0: nothing is built
};

}
