#pragma once
#include "base/Object.h"
#include "display/Bitmap.h"
#include "display/ColorMatrix.h"
#include "display/Transform.h"
#include <span>
#include <vector>

namespace display {

class Texture;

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

struct Vertex {
    float x = 0, y = 0; // in own coordinates
    float u = 0, v = 0; // from 0 to 1 within the texture
    Pixel color = {255, 255, 255, 255};
    bool operator==(const Vertex&) const = default;
};

// Whole pixels of a picture. The right and bottom edge are outside.
struct PixelBox {
    int left = 0, top = 0, right = 0, bottom = 0;
    static PixelBox of(const Rect&); // the pixels whose centres lie inside
    PixelBox intersected(const PixelBox&) const;
    bool isEmpty() const { return left >= right || top >= bottom; }
    bool operator==(const PixelBox&) const = default;
};

// The draw calls of one picture in their order, with their corners. A Painter records them.
class DrawList {
public:
    enum class Use : uint8_t { Draw, Mark, Unmark }; // a mask's shape is drawn as Mark before its content, and as Unmark after it
    // The state of a draw call. Shapes with the same state are drawn in one call.
    struct Pen {
        const Texture* texture = nullptr; // never a part of a texture; null: only the corners' colours
        PixelBox clip;
        int16_t matrix = -1; // index of the colour matrix, or -1
        int16_t plane = -1; // index of the 3D plane; -1: the corners are in pixels already
        Smoothing smoothing = Smoothing::Bilinear;
        BlendFactor source = BlendFactor::One, destination = BlendFactor::OneMinusSourceAlpha;
        uint8_t masks = 0; // number of enclosing masks
        Use use = Use::Draw;
        bool isQuads = true;
        bool operator==(const Pen&) const = default;
    };
    struct Tone { // about the corners' colours; plain corners are drawn faster
        bool isTinted = false; // some corners aren't white, even without their alpha
        bool isFaded = false; // some corners may be translucent
    };
    struct Call {
        Pen pen;
        uint32_t begin, end; // of the corners of quads, or of the indices of triangles
        Tone tone;
    };

    std::span<const Vertex> vertices() const { return {_vertices.data(), _used}; }
    const std::vector<uint32_t>& indices() const { return _indices; }
    const std::vector<Call>& calls() const { return _calls; }
    const std::vector<ColorMatrix>& matrices() const { return _matrices; }
    const std::vector<Transform>& planes() const { return _planes; }
    bool hasMasks() const { return _hasMasks; }
    bool looksLike(const DrawList&) const;
    void keep(Ref<Texture> texture) { _kept.push_back(std::move(texture)); } // a texture that was made for this list only
    void clear(); // keeps the memory

private:
    friend class Painter;
    Vertex* room(size_t count) // memory for so many more corners
    {
        if (_used + count > _vertices.size())
            _vertices.resize(std::max(_used + count, _vertices.size() * 2));
        return _vertices.data() + _used;
    }
    // These add the corners that were written into the memory from room().
    void finishQuads(const Pen&, size_t corners, Tone);
    void finishTriangles(const Pen&, size_t corners, size_t firstIndex, Tone);
    void finish(const Pen&, size_t begin, size_t end, Tone);

    std::vector<Vertex> _vertices;
    size_t _used = 0;
    std::vector<uint32_t> _indices;
    std::vector<Call> _calls;
    std::vector<ColorMatrix> _matrices;
    std::vector<Transform> _planes;
    std::vector<Ref<Texture>> _kept;
    bool _hasMasks = false;
};

}
