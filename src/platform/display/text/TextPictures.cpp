#include "display/text/TextPictures.h"
#include "display/gl/Gpu.h"
#include "reflect/Class.h"

namespace display {

namespace {

// The key of the cache: all that a picture depends on.
class Key {
public:
    Key(const TextLayout& layout, Size box, const TextEffects& effects, double scale)
    {
        add(scale, box);
        for (const TextStyle& style : layout.text.styles)
            add(style.size, style.color, style.underline);
        for (const TextLayout::Run& run : layout.runs())
            add(run.face, run.style);
        for (const TextLayout::Glyph& glyph : layout.glyphs())
            add(glyph.id, glyph.run, glyph.x, glyph.y);
        addFilters(effects.filters);
        for (const TextPass& pass : effects.passes) {
            addFilters(pass.beforeFilters);
            addFilters(pass.afterFilters);
            add(pass.color.has_value(), pass.color.value_or(0), pass.alpha, pass.blendMode, pass.gradient.has_value());
            if (!pass.gradient)
                continue;
            add(pass.gradient->type, pass.gradient->rotation, pass.gradient->stops.size());
            for (const GradientFill::Stop& stop : pass.gradient->stops)
                add(stop.color, stop.alpha, stop.position);
        }
    }
    std::string text;

private:
    template <class... T> void add(const T&... each)
    {
        static_assert((std::is_trivially_copyable_v<T> && ...));
        (text.append(reinterpret_cast<const char*>(&each), sizeof each), ...);
    }

    void addFilters(const std::vector<Ref<Filter>>& filters)
    {
        add(filters.size());
        for (const Ref<Filter>& filter : filters) {
            const Class& type = filter->exactClass();
            add(&type);
            for (const Field& field : type.fields())
                text += field.get(*filter).toText() + ' ';
        }
    }
};

}

Ref<TextPictures::Picture> TextPictures::picture(const TextLayout& layout, Size box, const TextEffects& effects, double scale)
{
    Weak<Picture>& place = _pictures[std::move(Key(layout, box, effects, scale).text)];
    if (Ref<Picture> known = place.get())
        return known;

    TextPicture drawn = drawText(layout, box, effects, scale, Gpu::current() ? Gpu::current()->largestTexture() : longestSide);
    auto picture = make<Picture>();
    picture->texture = Texture::fromBitmap(drawn.bitmap, {.scale = drawn.scale});
    picture->texture->onRestore = bind(&TextPictures::forget);
    picture->corner = drawn.corner;
    place = picture;
    if (_pictures.size() >= _nextSweep) {
        std::erase_if(_pictures, [](const auto& entry) { return !entry.second; });
        _nextSweep = std::max<size_t>(64, 2 * _pictures.size());
    }
    return picture;
}

void TextPictures::forget()
{
    _pictures.clear();
    ++_version;
}

}
