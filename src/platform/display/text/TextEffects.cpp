#include "display/text/TextEffects.h"
#include "display/text/Face.h"

namespace display {

namespace {

using Filters = std::vector<Ref<Filter>>;

constexpr double largestPicture = 4e6; // pixels; more than a screen shows of one text

uint8_t times(uint8_t one, uint8_t other)
{
    return uint8_t((one * other + 127) / 255);
}

Pixel times(Pixel pixel, uint8_t factor)
{
    return {times(pixel.red, factor), times(pixel.green, factor), times(pixel.blue, factor), times(pixel.alpha, factor)};
}

// Blends one channel of two pictures. All colours are premultiplied by alpha.
uint8_t mix(BlendMode mode, uint8_t above, uint8_t below, uint8_t alpha)
{
    switch (mode) {
    case BlendMode::Add:
        return uint8_t(std::min(255, above + below));
    case BlendMode::Multiply:
        return uint8_t(std::min(255, times(above, below) + times(below, 255 - alpha)));
    case BlendMode::Screen:
        return uint8_t(above + times(below, 255 - above));
    case BlendMode::Erase:
        return times(below, 255 - alpha);
    case BlendMode::None:
        return above;
    default:
        return uint8_t(above + times(below, 255 - alpha));
    }
}

void lay(const Bitmap& above, Bitmap& below, double alpha, BlendMode mode)
{
    auto factor = uint8_t(std::lround(std::clamp(alpha, 0., 1.) * 255));
    for (int y = 0; y < below.height(); ++y) {
        std::span<const Pixel> from = above.row(y);
        std::span<Pixel> to = below.row(y);
        for (int x = 0; x < below.width(); ++x) {
            Pixel source = times(from[x], factor), target = to[x];
            to[x] = {mix(mode, source.red, target.red, source.alpha), mix(mode, source.green, target.green, source.alpha),
                mix(mode, source.blue, target.blue, source.alpha), mix(mode, source.alpha, target.alpha, source.alpha)};
        }
    }
}

Margins marginsOf(const Filters& filters)
{
    Margins sum;
    for (const Ref<Filter>& filter : filters) {
        Margins each = filter->margins();
        sum = {sum.left + each.left, sum.top + each.top, sum.right + each.right, sum.bottom + each.bottom};
    }
    return sum;
}

const Filters& filtersOfLastPass(const TextPass& pass)
{
    return pass.beforeFilters.empty() ? pass.afterFilters : pass.beforeFilters;
}

class TextDrawer {
public:
    TextDrawer(const TextLayout& layout, Point corner, int width, int height, double scale)
        : _layout(layout)
        , _corner(corner)
        , _width(width)
        , _height(height)
        , _scale(scale)
    {
    }

    Bitmap letters(std::optional<Color> color = {})
    {
        Bitmap bitmap(_width, _height);
        for (const TextLayout::Glyph& glyph : _layout.glyphs()) {
            const TextLayout::Run& run = _layout.runs()[glyph.run];
            const TextStyle& style = _layout.text.styles[run.style];
            double left = (glyph.x - _corner.x) * _scale;
            double column = std::floor(left);
            int line = int(std::lround((glyph.y - _corner.y) * _scale));
            if (run.face->draw(glyph.id, style.size * _scale, left - column, _drawn))
                put(bitmap, int(column) + _drawn.left, line - _drawn.top, Pixel::of(color.value_or(style.color)));
        }
        for (const TextLayout::Underline& line : _layout.underlines()) {
            double thickness = std::max(1., std::round(line.thickness * _scale));
            double top = std::round((line.middle - _corner.y) * _scale - thickness / 2);
            double left = std::round((line.left - _corner.x) * _scale);
            bitmap.fill({left, top, std::round(line.width * _scale), thickness}, color.value_or(line.color));
        }
        return bitmap;
    }

    void filter(Bitmap& bitmap, const Filters& filters) const
    {
        for (const Ref<Filter>& filter : filters)
            bitmap = filter->apply(bitmap, _scale);
    }

private:
    void put(Bitmap& bitmap, int left, int top, Pixel color)
    {
        int bytes = _drawn.isColored ? 4 : 1;
        for (int y = std::max(0, -top); y < std::min(_drawn.height, bitmap.height() - top); ++y) {
            std::span<Pixel> row = bitmap.row(top + y);
            const uint8_t* drawn = &_drawn.pixels[size_t(y) * _drawn.width * bytes];
            for (int x = std::max(0, -left); x < std::min(_drawn.width, bitmap.width() - left); ++x) {
                const uint8_t* from = drawn + x * bytes;
                Pixel above = _drawn.isColored ? Pixel{from[2], from[1], from[0], from[3]} : times(color, *from);
                Pixel& below = row[left + x];
                auto over = [&](uint8_t one, uint8_t other) { return uint8_t(one + times(other, 255 - above.alpha)); };
                below = {over(above.red, below.red), over(above.green, below.green), over(above.blue, below.blue),
                    over(above.alpha, below.alpha)};
            }
        }
    }

    const TextLayout& _layout;
    const Point _corner;
    const int _width, _height;
    const double _scale;
    GlyphPicture _drawn;
};

}

Margins TextEffects::margins() const
{
    Margins widest = passes.empty() ? marginsOf(filters) : Margins();
    for (const TextPass& pass : passes) {
        Margins before = marginsOf(pass.gradient ? pass.beforeFilters : filtersOfLastPass(pass));
        Margins after = pass.gradient ? marginsOf(pass.afterFilters) : Margins();
        widest = widest.united(
            {before.left + after.left, before.top + after.top, before.right + after.right, before.bottom + after.bottom});
    }
    return widest;
}

TextPicture drawText(const TextLayout& layout, Size box, const TextEffects& effects, double scale, int longest)
{
    // Letters can reach beyond their box, so the picture needs some room around it.
    double left = 0, right = 0, overhang = 0;
    for (const TextStyle& style : layout.text.styles)
        overhang = std::max(overhang, style.size / 4);
    for (const TextLayout::Line& line : layout.lines()) {
        left = std::min(left, line.left);
        right = std::max(right, line.left + line.width);
    }
    Margins margins = effects.margins();
    Point corner{left - overhang - margins.left, -overhang - margins.top};
    double across = right + overhang + margins.right - corner.x, down = layout.height() + overhang + margins.bottom - corner.y;
    scale = std::min({scale, (longest - 4) / std::max(across, down), std::sqrt(largestPicture / across / down)});
    corner = {(std::floor(corner.x * scale) - 1) / scale, (std::floor(corner.y * scale) - 1) / scale};
    int width = int(std::ceil((right + overhang + margins.right - corner.x) * scale)) + 1;
    int height = int(std::ceil((layout.height() + overhang + margins.bottom - corner.y) * scale)) + 1;

    TextDrawer drawer(layout, corner, width, height, scale);
    if (effects.passes.empty()) {
        Bitmap bitmap = drawer.letters();
        drawer.filter(bitmap, effects.filters);
        return {std::move(bitmap), scale, corner};
    }
    Bitmap bitmap(width, height);
    for (const TextPass& pass : effects.passes) {
        if (pass.gradient) {
            Bitmap letters = drawer.letters();
            drawer.filter(letters, pass.beforeFilters);
            pass.gradient->fill(letters, {-corner.x * scale, -corner.y * scale, box.width * scale, box.height * scale});
            drawer.filter(letters, pass.afterFilters);
            lay(letters, bitmap, pass.alpha, BlendMode::Normal);
        } else if (&pass == &effects.passes.back()) {
            Bitmap letters = drawer.letters(pass.color);
            drawer.filter(letters, filtersOfLastPass(pass));
            lay(letters, bitmap, pass.alpha, pass.blendMode);
        }
    }
    return {std::move(bitmap), scale, corner};
}

}
