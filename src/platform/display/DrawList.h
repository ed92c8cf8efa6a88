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

// Whole pixels of a picture; the right and bottom edge are not inside.
struct PixelBox {
    int left = 0, top = 0, right = 0, bottom = 0;
    static PixelBox of(const Rect&); // the pixels whose centres lie inside
    PixelBox intersected(const PixelBox&) const;
    bool isEmpty() const { return left >= right || top >= bottom; }
    bool operator==(const PixelBox&) const = default;
};

// What a painter recorded for one picture: corners, and in order the calls that draw them.
class DrawList {
public:
    enum class Use : uint8_t { Draw, Mark, Unmark }; // a mask is marked before what lies in it, and unmarked after
    // What has to be the same for two things to be drawn in one call.
    struct Pen {
        const Texture* texture = nullptr; // a whole one; none: the colours alone
        PixelBox clip;
        int16_t matrix = -1; // of colours
        int16_t plane = -1; // -1: the corners are in pixels already
        Smoothing smoothing = Smoothing::Bilinear;
        BlendFactor source = BlendFactor::One, destination = BlendFactor::OneMinusSourceAlpha;
        uint8_t masks = 0; // how many lie around
        Use use = Use::Draw;
        bool isQuads = true;
        bool operator==(const Pen&) const = default;
    };
    struct Tone { // of the corners; what is plain is drawn faster
        bool isTinted = false; // not all are white, faded or not
        bool isFaded = false; // something may show through
    };
    struct Call {
        Pen pen;
        uint32_t begin, end; // corners of quads, or indices of triangles
        Tone tone;
    };

    std::span<const Vertex> vertices() const { return {_vertices.data(), _used}; }
    const std::vector<uint32_t>& indices() const { return _indices; }
    const std::vector<Call>& calls() const { return _calls; }
    const std::vector<ColorMatrix>& matrices() const { return _matrices; }
    const std::vector<Transform>& planes() const { return _planes; }
    bool hasMasks() const { return _hasMasks; }
    bool looksLike(const DrawList&) const;
    void keep(Ref<Texture> texture) { _kept.push_back(std::move(texture)); } // a picture made for this list alone
    void clear(); // keeps the memory

private:
    friend class Painter;
    Vertex* room(size_t count) // for so many more corners
    {
        if (_used + count > _vertices.size())
            _vertices.resize(std::max(_used + count, _vertices.size() * 2));
        return _vertices.data() + _used;
    }
    // What was written into the room counts from here on.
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
