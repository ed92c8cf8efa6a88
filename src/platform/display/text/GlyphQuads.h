#pragma once
#include "display/Painter.h"
#include "display/text/TextLayout.h"

namespace display {

class GlyphPages;

// The quads of a text that is drawn plain. They are kept as long as they fit the pixels that the text falls on.
class GlyphQuads {
public:
    // `resolution`: the pixels per point that the glyphs are drawn for. They are sharp where the text shows just so.
    void paint(Painter&, const TextLayout&, GlyphPages&, double resolution);
    void clear() { _pages = 0; } // the text is another one

private:
    struct Batch {
        const Texture* page; // none: lines
        size_t begin;
    };
    bool fits(const Transform&, bool isSharp, double resolution, uint32_t pages) const;
    void build(const TextLayout&, GlyphPages&, const Transform&);
    void add(const Texture*, const Rect& box, const Rect& part, Pixel);

    std::vector<Vertex> _vertices;
    std::vector<Batch> _batches;
    Transform _place; // where it was built for
    bool _isSharp = false;
    double _resolution = 0;
    uint32_t _pages = 0; // their version; 0: nothing is built
};

}
