#include "display/FilterPicture.h"
#include "base/Log.h"
#include "display/DisplayObject.h"
#include "display/Filters.h"
#include "display/TextureMemory.h"
#include "display/gl/Gpu.h"

namespace display {

FilterPicture::Place FilterPicture::placeFor(const Painter& painter, const DisplayObject& object, const Filter* filter)
{
    Rect box = object.boundsThrough({});
    if (box.isEmpty())
        return {};
    const Transform& transform = painter.transform();
    double scale = transform.scaleAt({box.x + box.width / 2, box.y + box.height / 2});
    if (!(scale > 0) || !std::isfinite(scale))
        return {};
    if (filter) {
        Margins margins = filter->margins();
        box = {box.x - margins.left, box.y - margins.top, box.width + margins.left + margins.right,
            box.height + margins.top + margins.bottom};
    }
    double longest = Gpu::current()->largestTexture() - 2, most = mostPixels;
    scale = std::min({scale, longest / box.width, longest / box.height, std::sqrt(most / (box.width * box.height))});

    // Unless the object is rotated, align the texture with the screen's pixels, so that it is as sharp as the object itself.
    Point start{box.x * scale, box.y * scale}, shift;
    if (transform.isAffine() && transform.b == 0 && transform.c == 0 && transform.a == scale && transform.d == scale)
        shift = {transform.tx, transform.ty};
    double left = std::floor(start.x + shift.x), top = std::floor(start.y + shift.y);
    double width = std::ceil(start.x + shift.x + box.width * scale) - left;
    double height = std::ceil(start.y + shift.y + box.height * scale) - top;
    return {{(left - shift.x) / scale, (top - shift.y) / scale, width / scale, height / scale}, {int(width), int(height)}, scale};
}

Bitmap FilterPicture::take(DisplayObject& object, const Place& place, bool isMasked)
{
    DrawList list;
    Painter painter(list, {0, 0, double(place.size.width), double(place.size.height)},
        Transform::moved(-place.area.x, -place.area.y) * Transform::scaled(place.scale, place.scale));
    {
        Painter::Saved saved(painter);
        if (isMasked)
            painter.maskLike(object);
        object.paint(painter);
    }
    _textures.clear();
    for (const DrawList::Call& call : list.calls())
        if (call.pen.texture)
            _textures.emplace_back(call.pen.texture, call.pen.texture->version());
    return Gpu::current()->picture(list, place.size);
}

void FilterPicture::show(Painter& painter, const Rect& area, const Texture& texture)
{
    float left = float(area.x), top = float(area.y), right = float(area.right()), bottom = float(area.bottom());
    painter.quads(
        std::array<Vertex, 4>{{{left, top, 0, 0}, {right, top, 1, 0}, {left, bottom, 0, 1}, {right, bottom, 1, 1}}}, &texture);
}

bool FilterPicture::isFresh(const DisplayObject& object, const Place& place) const
{
    return _texture && _texture->version() == _textureVersion && object.changedIn() <= _takenIn
        && std::abs(place.scale / _place.scale - 1) < 0.01
        && std::ranges::all_of(_textures, [](const auto& used) { return used.first && used.first->version() == used.second; });
}

void FilterPicture::update(DisplayObject& object, const Place& place, const Filter& filter)
{
    bool isSame = _filter.get() == &filter && isFresh(object, place);
    if (isSame && _filterVersion == filter.version())
        return;
    bool hasContent = isSame && !_content.isEmpty() && _margins == filter.margins();
    if (!hasContent) {
        _content = take(object, place, false);
        _place = place;
        _margins = filter.margins();
    }
    Bitmap result = filter.apply(_content, _place.scale);
    if (_texture)
        _texture->upload(result, _place.scale);
    else
        _texture = Texture::fromBitmap(result, {.scale = _place.scale});
    _textureVersion = _texture->version(); // it changes when the context is lost
    if (!isSame)
        _content = {}; // kept only while nothing but the effect changes
    _filter = &filter;
    _filterVersion = filter.version();
    _takenIn = DisplayObject::nextPicture;
}

void FilterPicture::draw(Painter& painter, DisplayObject& object, const Filter& filter)
{
    if (!Gpu::current())
        return object.paint(painter);
    Place place = placeFor(painter, object, &filter);
    if (!place.scale)
        return;
    auto& kept = object.filterPicture();
    if (!kept)
        kept = std::make_unique<FilterPicture>();
    try {
        kept->update(object, place, filter);
    } catch (const GpuError& error) {
        log(Level::WARNING, error.message());
        TextureMemory::lacked(error);
        kept = nullptr;
        return object.paint(painter);
    }
    show(painter, kept->_place.area, *kept->_texture);
}

void FilterPicture::drawOnce(Painter& painter, DisplayObject& object)
{
    if (!Gpu::current())
        return object.paint(painter);
    Place place = placeFor(painter, object, nullptr);
    if (!place.scale)
        return;
    FilterPicture picture;
    auto texture = Texture::fromBitmap(picture.take(object, place, true), {.scale = place.scale});
    show(painter, place.area, *texture);
    painter.keep(texture);
}

}
