#pragma once
#include "display/DisplayObject.h"
#include "display/Texture.h"
#include <vector>

namespace display {

class Quad;

// Many quads in one object. reset() keeps the memory for the next quads.
class QuadBatch : public DisplayObject {
public:
    void reset();
    // Adds a quad with its own placement, colours, texture and smoothing.
    void add(const Quad&, double alpha = 1, BlendMode = BlendMode::Auto);
    void add(const QuadBatch&, double alpha = 1);

    Rect boundsThrough(const Transform&) const override;
    bool covers(Point local) const override;
    void paint(Painter&) override;
    static void describe(Describe<QuadBatch>&);

protected:
    void disposing() override;

private:
    struct Run { // successive quads with the same texture and modes
        Ref<Texture> texture;
        Smoothing smoothing;
        BlendMode blendMode;
        size_t end;
    };
    void append(const Run&, std::span<const Vertex>, const Transform&, double alpha);

    std::vector<Vertex> _vertices;
    std::vector<Run> _runs;
};

}
