#include "display/Painter.h"
#include "base/Log.h"
#include "display/Container.h"
#include "display/FilterPicture.h"
#include "display/Filters.h"
#include "display/Texture.h"
#include <bit>

namespace display {

namespace {

constexpr std::pair<BlendFactor, BlendFactor> factors[]{
    {}, // auto
    {BlendFactor::One, BlendFactor::OneMinusSourceAlpha},
    {BlendFactor::One, BlendFactor::One},
    {BlendFactor::DestinationColor, BlendFactor::OneMinusSourceAlpha},
    {BlendFactor::One, BlendFactor::OneMinusSourceColor},
    {BlendFactor::Zero, BlendFactor::OneMinusSourceAlpha},
    {BlendFactor::One, BlendFactor::Zero},
};
constexpr std::string_view blendModes[]{"auto", "normal", "add", "multiply", "screen", "erase", "none"};
constexpr std::string_view smoothings[]{"none", "bilinear", "trilinear"};

template <class E> E named(std::span<const std::string_view> names, std::string_view name, E fallback)
{
    auto found = std::find(names.begin(), names.end(), name);
    if (found != names.end())
        return E(found - names.begin());
    static std::vector<std::string> told;
    if (std::find(told.begin(), told.end(), name) == told.end() && told.size() < 100) {
        told.emplace_back(name);
        log(Level::WARNING,
            "\"" + std::string(name) + "\" is no way to draw; \"" + std::string(names[size_t(fallback)]) + "\" is used.");
    }
    return fallback;
}

}

BlendMode blendModeNamed(std::string_view name)
{
    return named(blendModes, name, BlendMode::Auto);
}

std::string_view nameOf(BlendMode mode)
{
    return blendModes[size_t(mode)];
}

Smoothing smoothingNamed(std::string_view name)
{
    return named(smoothings, name, Smoothing::Bilinear);
}

std::string_view nameOf(Smoothing smoothing)
{
    return smoothings[size_t(smoothing)];
}

Painter::Painter(DrawList& list, const Rect& pixels, const Transform& toPixels)
    : _list(list)
    , _whole(PixelBox::of(pixels))
    , _state{.transform = toPixels, .pen = {.clip = _whole}}
{
}

void Painter::draw(DisplayObject& object)
{
    if (!object._visible || object.isDisposed() || (object._alpha <= 0 && !isMarking()))
        return;
    if (object.isMask() && object.parent())
        return; // a mask in the tree isn't drawn itself
    drawShape(object);
}

void Painter::drawShape(DisplayObject& object)
{
    Saved saved(*this);
    place(object.placement());
    if (isMarking()) {
        auto container = dynamic_cast<const Container*>(&object);
        bool isCut = object.mask() || (container && container->clipRect() && !_state.transform.isUpright());
        // While a mask is marked no other one can be, so a cut shape is drawn into a texture first.
        return isCut ? FilterPicture::drawOnce(*this, object) : object.paint(*this);
    }
    fade(object._alpha);
    setBlendMode(object._blendMode);
    if (object.isPlain())
        return object.paint(*this);
    maskLike(object);
    if (const Ref<Filter>& filter = object.filter())
        filter->paint(*this, object);
    else
        object.paint(*this);
}

void Painter::fade(double alpha)
{
    if (alpha >= 1)
        return;
    _state.tint[3] *= float(std::max(0., alpha));
    _state.isTinted = true;
}

void Painter::setBlendMode(BlendMode mode)
{
    if (mode != BlendMode::Auto)
        std::tie(_state.pen.source, _state.pen.destination) = factors[size_t(mode)];
}

void Painter::blend(BlendFactor source, BlendFactor destination)
{
    _state.pen.source = source;
    _state.pen.destination = destination;
}

void Painter::recolor(const ColorMatrix& matrix)
{
    auto& tint = _state.tint;
    if (matrix.isFactors()) {
        for (int i = 0; i < 4; ++i)
            tint[i] *= float(matrix.numbers[i * 6]);
        _state.isTinted = true;
        return;
    }
    ColorMatrix whole = matrix * ColorMatrix::factors(tint[0], tint[1], tint[2], tint[3]);
    if (_state.pen.matrix >= 0)
        whole = whole * _list._matrices[_state.pen.matrix];
    if (_list._matrices.size() > INT16_MAX)
        return;
    _state.pen.matrix = int16_t(_list._matrices.size());
    _list._matrices.push_back(whole);
    tint = {1, 1, 1, 1};
    _state.isTinted = false;
}

void Painter::clip(const Rect& box)
{
    Rect area = _state.transform.boundsOf(box);
    if (!_state.transform.isUpright()) {
        float left = float(box.x), top = float(box.y), right = float(box.right()), bottom = float(box.bottom());
        return mark(area, [&] { quads(std::array<Vertex, 4>{{{left, top}, {right, top}, {left, bottom}, {right, bottom}}}); });
    }
    _state.pen.clip = _state.pen.clip.intersected(PixelBox::of(area));
}

void Painter::mask(DisplayObject& shape, const Transform& plane)
{
    Transform placed = shape.placement() * plane * _state.transform;
    mark(shape.boundsThrough(placed), [&] {
        place(plane);
        drawShape(shape);
    });
}

void Painter::maskLike(const DisplayObject& object)
{
    if (DisplayObject* shape = object.mask().get())
        mask(*shape, shape->parent() ? shape->parent()->transformTo(&object) : Transform());
}

template <class F> void Painter::mark(const Rect& area, F shape)
{
    if (_state.pen.masks == 255 || isMarking())
        return;
    State outside = _state;
    _state.pen.use = Use::Mark;
    _state.pen.matrix = -1;
    shape();
    _state = outside;
    ++_state.pen.masks;
    _state.pen.clip = _state.pen.clip.intersected(PixelBox::of(area));
    _masks.push_back(area);
    _list._hasMasks = true;
}

void Painter::unmark()
{
    const Rect& area = _masks.back();
    float left = float(area.x) - 1, top = float(area.y) - 1, right = float(area.right()) + 1, bottom = float(area.bottom()) + 1;
    uint8_t masks = _state.pen.masks;
    _state = {.transform = {}, .pen = {.clip = _whole, .masks = masks, .use = Use::Unmark}};
    quads(std::array<Vertex, 4>{{{left, top}, {right, top}, {left, bottom}, {right, bottom}}});
    _state.pen.masks = uint8_t(masks - 1);
    _masks.pop_back();
}

Pixel Painter::tinted(Pixel color) const
{
    const auto& tint = _state.tint;
    auto times = [&](uint8_t channel, float factor) { return uint8_t(channel * factor * tint[3] + 0.5f); };
    return {times(color.red, tint[0]), times(color.green, tint[1]), times(color.blue, tint[2]), times(color.alpha, 1)};
}

// Transforms and colours corners. False if they are all outside the clipped area.
bool Painter::show(std::span<const Vertex> corners, const Rect& region, Vertex* shown, DrawList::Tone& tone) const
{
    using Four = float __attribute__((vector_size(16))); // x, y, u and v of a corner, calculated at once
    const Transform& t = _state.transform;
    bool isFlat = _state.pen.plane < 0;
    Four alongX{1, 0}, alongY{0, 1}, origin{0, 0, float(region.x), float(region.y)};
    if (isFlat) {
        alongX = Four{float(t.a), float(t.b)};
        alongY = Four{float(t.c), float(t.d)};
        origin = Four{float(t.tx), float(t.ty), origin[2], origin[3]};
    }
    const Four size{0, 0, float(region.width), float(region.height)};
    Four first = Four{} + INFINITY, last = -first;
    uint32_t shared = ~0u; // the bits that all colours have
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vertex& corner = corners[i];
        Four at = corner.x * alongX + corner.y * alongY + Four{0, 0, corner.u, corner.v} * size + origin;
        first = at < first ? at : first;
        last = at > last ? at : last;
        shown[i] = {at[0], at[1], at[2], at[3], corner.color};
        shared &= std::bit_cast<uint32_t>(corner.color);
    }
    if (_state.isTinted) {
        Pixel last, color;
        for (size_t i = 0; i < corners.size(); ++i) {
            if (i == 0 || shown[i].color != last)
                last = shown[i].color, color = tinted(last);
            shown[i].color = color;
        }
    }
    if (_state.isTinted || shared != ~0u) { // otherwise all are white
        for (size_t i = 0; i < corners.size(); ++i) {
            Pixel color = shown[i].color;
            tone.isTinted |= std::bit_cast<uint32_t>(color) != color.alpha * 0x01010101u;
            tone.isFaded |= color.alpha != 255;
        }
    }
    const PixelBox& clip = _state.pen.clip;
    return !isFlat || (first[0] < clip.right && last[0] > clip.left && first[1] < clip.bottom && last[1] > clip.top);
}

// The state for the next shape; null if the shape can't be visible.
const DrawList::Pen* Painter::pick(const Texture* texture, Smoothing smoothing, bool isQuads)
{
    if (_state.pen.clip.isEmpty())
        return nullptr;
    Pen& pen = _state.pen;
    pen.texture = texture ? &texture->whole() : nullptr;
    pen.smoothing = smoothing;
    pen.isQuads = isQuads;
    pen.plane = -1;
    if (!_state.transform.isAffine()) {
        auto& planes = _list._planes;
        if (planes.empty() || planes.back() != _state.transform) {
            if (planes.size() > INT16_MAX)
                return nullptr;
            planes.push_back(_state.transform);
        }
        pen.plane = int16_t(planes.size() - 1);
    }
    return &pen;
}

void Painter::quads(std::span<const Vertex> corners, const Texture* texture, Smoothing smoothing)
{
    const Pen* pen = pick(texture, smoothing, true);
    if (!pen)
        return;
    Rect region = texture ? texture->region() : Rect{};
    Vertex* room = _list.room(corners.size());
    size_t count = 0;
    DrawList::Tone tone;
    for (size_t i = 0; i + 4 <= corners.size(); i += 4)
        if (show(corners.subspan(i, 4), region, room + count, tone))
            count += 4;
    _list.finishQuads(*pen, count, tone);
}

void Painter::triangles(
    std::span<const Vertex> corners, std::span<const uint16_t> indices, const Texture* texture, Smoothing smoothing)
{
    addTriangles(corners, indices, uint16_t(0), texture, smoothing);
}

template <class Index>
void Painter::addTriangles(
    std::span<const Vertex> corners, std::span<const Index> indices, Index first, const Texture* texture, Smoothing smoothing)
{
    const Pen* pen = pick(texture, smoothing, false);
    DrawList::Tone tone;
    if (!pen || corners.empty() || !show(corners, texture ? texture->region() : Rect{}, _list.room(corners.size()), tone))
        return;
    size_t begin = _list._indices.size();
    for (Index index : indices.first(indices.size() / 3 * 3))
        _list._indices.push_back(uint32_t(_list._used + std::min<size_t>(index - first, corners.size() - 1)));
    _list.finishTriangles(*pen, corners.size(), begin, tone);
}

void Painter::repeat(const DrawList& list)
{
    Saved saved(*this);
    for (const DrawList::Call& call : list.calls()) {
        blend(call.pen.source, call.pen.destination);
        if (call.pen.isQuads) {
            quads(list.vertices().subspan(call.begin, call.end - call.begin), call.pen.texture, call.pen.smoothing);
            continue;
        }
        std::span indices = std::span(list.indices()).subspan(call.begin, call.end - call.begin);
        auto [first, last] = std::minmax_element(indices.begin(), indices.end());
        addTriangles(list.vertices().subspan(*first, *last - *first + 1), indices, *first, call.pen.texture, call.pen.smoothing);
    }
}

}
