#pragma once
#include "display/Bitmap.h"
#include "display/ColorMatrix.h"
#include "display/Transform.h"
#include <span>
#include <string_view>

namespace display {

class DisplayObject;
class DrawList;
class Texture;

// "auto" takes the parent's mode; the stage's is "normal".
enum class BlendMode : unsigned char { Auto, Normal, Add, Multiply, Screen, Erase, None };
BlendMode blendModeNamed(std::string_view); // an unknown name counts as "auto"
std::string_view nameOf(BlendMode);

enum class BlendFactor : unsigned char {
    Zero,
    One,
    SourceColor,
    OneMinusSourceColor,
    SourceAlpha,
    OneMinusSourceAlpha,
    DestinationColor,
    OneMinusDestinationColor,
    DestinationAlpha,
    OneMinusDestinationAlpha
};

// Trilinear needs mipmaps and is bilinear without them.
enum class Smoothing : unsigned char { None, Bilinear, Trilinear };
Smoothing smoothingNamed(std::string_view); // an unknown name counts as "bilinear"
std::string_view nameOf(Smoothing);

struct Vertex {
    float x = 0, y = 0; // in own coordinates
    float u = 0, v = 0; // from 0 to 1 within the texture
    Pixel color = {255, 255, 255, 255};
};

// What paint() receives: draws with the state of the moment, in the coordinates of whoever paints. Nothing reaches the GPU
// before the whole picture is recorded; neighbours that need no change of state become one draw call.
class Painter {
public:
    // At the end of its life everything is again as it was at its beginning: `Painter::Saved saved(painter);`
    class Saved;

    void draw(DisplayObject&); // with its placement, alpha, filter and all else

    void place(const Transform&); // what follows lies in a plane that lies like this in the present one
    void fade(double alpha);
    void setBlendMode(BlendMode);
    void blend(BlendFactor source, BlendFactor destination);
    void recolor(const ColorMatrix&);
    void clip(const Rect&);
    void mask(DisplayObject& shape); // with its own placement in the present plane

    // Quads are groups of four corners: top left, top right, bottom left, bottom right. Without a texture the colours alone
    // are drawn.
    void quads(std::span<const Vertex>, const Texture* = nullptr, Smoothing = Smoothing::Bilinear);
    void triangles(
        std::span<const Vertex>, std::span<const uint16_t> indices, const Texture* = nullptr, Smoothing = Smoothing::Bilinear);

    const Transform& transform() const { return _state.transform; } // from own coordinates to pixels of the picture
    double scale() const { return _state.transform.scaleAt(); } // pixels for one unit here

    // Records into a list for a picture of this size; `toPixels` places whatever is drawn first.
    Painter(DrawList&, Size pixels, const Transform& toPixels);
    ~Painter();
    Painter(const Painter&) = delete;

private:
    struct State {
        Transform transform;
        Rect clip; // upright, in pixels: nothing outside is recorded
        float tint[4] = {1, 1, 1, 1}; // red, green, blue, alpha
        BlendFactor source = BlendFactor::One, destination = BlendFactor::OneMinusSourceAlpha;
        int matrix = -1; // in the list
        int masks = 0; // how many lie around
    };
    void restore(const State&);

    DrawList& _list;
    State _state;
};

class Painter::Saved {
public:
    explicit Saved(Painter& painter)
        : _painter(painter)
        , _state(painter._state)
    {
    }
    ~Saved() { _painter.restore(_state); }
    Saved(const Saved&) = delete;

private:
    Painter& _painter;
    const State _state;
};

}
