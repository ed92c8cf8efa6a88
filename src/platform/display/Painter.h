#pragma once
#include "display/DrawList.h"
#include <string_view>

namespace display {

class DisplayObject;

// "auto" takes the parent's mode; the stage's is "normal".
enum class BlendMode : unsigned char { Auto, Normal, Add, Multiply, Screen, Erase, None };
BlendMode blendModeNamed(std::string_view); // an unknown name counts as "auto"
std::string_view nameOf(BlendMode);
Smoothing smoothingNamed(std::string_view); // an unknown name counts as "bilinear"
std::string_view nameOf(Smoothing);

// What paint() receives: draws with the state of the moment, in the coordinates of whoever paints. Nothing reaches the GPU
// before the whole picture is recorded; neighbours that need no change of state become one draw call.
class Painter {
public:
    // At the end of its life everything is again as it was at its beginning: `Painter::Saved saved(painter);`
    class Saved;

    void draw(DisplayObject&); // with its placement, alpha, filter and all else, unless it is hidden
    void drawShape(DisplayObject&); // hidden or not

    // What follows lies in a plane that lies like this in the present one.
    void place(const Transform& plane) { _state.transform = plane * _state.transform; }
    void fade(double alpha);
    void setBlendMode(BlendMode);
    void blend(BlendFactor source, BlendFactor destination);
    void recolor(const ColorMatrix&);
    void clip(const Rect&);
    void mask(DisplayObject& shape, const Transform& plane = {}); // the plane in which the shape lies, seen from the present one
    void maskLike(const DisplayObject&); // by that object's mask, if it has one, in that object's coordinates

    // Quads are groups of four corners: top left, top right, bottom left, bottom right. Without a texture the colours alone
    // are drawn.
    void quads(std::span<const Vertex>, const Texture* = nullptr, Smoothing = Smoothing::Bilinear);
    void triangles(
        std::span<const Vertex>, std::span<const uint16_t> indices, const Texture* = nullptr, Smoothing = Smoothing::Bilinear);
    void repeat(const DrawList&); // one that was recorded in the present plane
    void keep(Ref<Texture> texture) { _list.keep(std::move(texture)); } // until this picture is drawn

    const Transform& transform() const { return _state.transform; } // from own coordinates to pixels of the picture
    double scale() const { return _state.transform.scaleAt(); } // pixels for one unit here

    // Records into a list what falls into a box of pixels; `toPixels` places whatever is drawn first.
    Painter(DrawList&, const Rect& pixels, const Transform& toPixels);
    Painter(const Painter&) = delete;

private:
    using Pen = DrawList::Pen;
    using Use = DrawList::Use;
    struct State {
        Transform transform;
        std::array<float, 4> tint{1, 1, 1, 1}; // red, green, blue and alpha, multiplied into everything
        bool isTinted = false;
        Pen pen;
    };
    bool isMarking() const { return _state.pen.use == Use::Mark; }
    template <class F> void mark(const Rect& area, F shape);
    void unmark();
    Pixel tinted(Pixel) const;
    bool show(std::span<const Vertex>, const Rect& region, Vertex* shown, DrawList::Tone&) const;
    const Pen* pick(const Texture*, Smoothing, bool isQuads);
    template <class Index>
    void addTriangles(std::span<const Vertex>, std::span<const Index>, Index first, const Texture*, Smoothing);

    DrawList& _list;
    const PixelBox _whole;
    State _state;
    std::vector<Rect> _masks; // the areas of those that lie around
};

class Painter::Saved {
public:
    explicit Saved(Painter& painter)
        : _painter(painter)
        , _state(painter._state)
    {
    }
    ~Saved()
    {
        while (_painter._state.pen.masks > _state.pen.masks)
            _painter.unmark();
        _painter._state = _state;
    }
    Saved(const Saved&) = delete;

private:
    Painter& _painter;
    const State _state;
};

}
