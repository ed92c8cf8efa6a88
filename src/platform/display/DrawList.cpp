#include "display/DrawList.h"
#include "display/Texture.h"

namespace display {

PixelBox PixelBox::of(const Rect& box)
{
    auto edge = [](double value) { return int(std::ceil(std::clamp(value, -1e6, 1e6) - 0.5)); };
    PixelBox result{edge(box.x), edge(box.y), edge(box.right()), edge(box.bottom())};
    result.right = std::max(result.left, result.right);
    result.bottom = std::max(result.top, result.bottom);
    return result;
}

PixelBox PixelBox::intersected(const PixelBox& other) const
{
    PixelBox result{
        std::max(left, other.left), std::max(top, other.top), std::min(right, other.right), std::min(bottom, other.bottom)};
    return result.isEmpty() ? PixelBox() : result;
}

void DrawList::clear()
{
    _hasMasks = false;
    _used = 0;
    _indices.clear();
    _calls.clear();
    _matrices.clear();
    _planes.clear();
    _kept.clear();
}

bool DrawList::looksLike(const DrawList& other) const
{
    return std::ranges::equal(vertices(), other.vertices()) && _indices == other._indices && _matrices == other._matrices
        && _planes == other._planes && std::ranges::equal(_calls, other._calls, [](const Call& a, const Call& b) {
               return a.pen == b.pen && a.begin == b.begin && a.end == b.end;
           });
}

void DrawList::finishQuads(const Pen& pen, size_t corners, Tone tone)
{
    if (!corners)
        return;
    _used += corners;
    finish(pen, _used - corners, _used, tone);
}

void DrawList::finishTriangles(const Pen& pen, size_t corners, size_t firstIndex, Tone tone)
{
    _used += (corners + 3) / 4 * 4; // quads begin at every fourth corner
    room(0);
    finish(pen, firstIndex, _indices.size(), tone);
}

void DrawList::finish(const Pen& pen, size_t begin, size_t end, Tone tone)
{
    if (begin == end)
        return;
    if (_calls.empty() || _calls.back().end != begin || _calls.back().pen != pen)
        _calls.push_back({pen, uint32_t(begin), uint32_t(end), {}});
    _calls.back().end = uint32_t(end);
    _calls.back().tone.isTinted |= tone.isTinted;
    _calls.back().tone.isFaded |= tone.isFaded;
}

}
