#pragma once
#include "display/DrawList.h"
#include <string_view>

namespace display {

class DisplayObject;

// "auto" takes the parent's mode; the stage has "normal".
enum class BlendMode : unsigned char { Auto, Normal, Add, Multiply, Screen, Erase, None };
BlendMode blendModeNamed(std::string_view); // an unknown name counts as "auto"
std::string_view nameOf(BlendMode);
Smoothing smoothingNamed(std::string_view); // an unknown name counts as "bilinear"
std::string_view nameOf(Smoothing);

// An object's paint() draws with this, in its own coordinates and with the present state. Everything is recorded first and drawn
// by the GPU at the end. Successive shapes with the same state become one draw call.
class Painter {
public:
    // Restores the painter's state when it is destroyed: `Painter::Saved saved(painter);`
    class Saved;

    void draw(DisplayObject&); // with its placement, alpha, filter and so on, unless it is hidden
    void drawShape(DisplayObject&); // also if it is hidden

    // Applies a transform to everything that follows.
    void place(const Transform& plane) { _state.transform = plane * _state.transform; }
    void fade(double alpha);
    void setBlendMode(BlendMode);
    void blend(BlendFactor source, BlendFactor destination);
    void recolor(const ColorMatrix&);
    void clip(const Rect&);
    void mask(DisplayObject& shape, const Transform& plane = {}); // `plane`: from the coordinates around the shape to these
    void maskLike(const DisplayObject&); // uses that object's mask, if it has one; the present coordinates must be the object's

    // Quads are groups of four corners: top left, top right, bottom left, bottom right. Without a texture their colours are
    // drawn.
    void quads(std::span<const Vertex>, const Texture* = nullptr, Smoothing = Smoothing::Bilinear);
    void triangles(
        std::span<const Vertex>, std::span<const uint16_t> indices, const Texture* = nullptr, Smoothing = Smoothing::Bilinear);
    void repeat(const DrawList&); // draws a list that was recorded in the present coordinates
    void keep(Ref<Texture> texture) { _list.keep(std::move(texture)); } // keeps a texture alive until this picture is drawn

    const Transform& transform() const { return _state.transform; } // from own coordinates to pixels of the picture
    double scale() const { return _state.transform.scaleAt(); } // pixels for one unit here

    // Records everything inside a box of pixels into a list. `toPixels` leads from the first coordinates to those pixels.
    Painter(DrawList&, const Rect& pixels, const Transform& toPixels);
    Painter(const Painter&) = delete;

private:
    using Pen = DrawList::Pen;
    using Use = DrawList::Use;
    struct State {
        Transform transform;
        std::array<float, 4> tint{1, 1, 1, 1}; // red, green, blue and alpha, by which all colours are multiplied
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
    std::vector<Rect> _masks; // the areas of the enclosing masks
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
