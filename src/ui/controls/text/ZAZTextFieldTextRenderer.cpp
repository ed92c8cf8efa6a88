#include "ui/controls/text/ZAZTextFieldTextRenderer.h"
#include "base/KernelParts.h"
#include "core/Serialization.h"
#include "display/text/TextEffects.h"
#include "display/text/TextField.h"
#include "reflect/Describe.h"
#include "ui/controls/support/Gradient.h"

namespace ui::controls::text {

namespace {

constexpr double overhang = 0.25; // part of a letter's size that may extend beyond the field without being noticed

// Fonts that the system lacks are replaced by a standard font with less space between letters.
bool isNarrow(std::string_view font)
{
    return font.find("Condensed") != font.npos || font.find("Narrow") != font.npos;
}

// A number must not be cut, because its beginning would be another number.
bool splitsNumber(std::string_view text, size_t at)
{
    auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    // also the blanks that some languages use in numbers
    auto isBetween = [](char c) { return c == '.' || c == ',' || uint8_t(c) >= 0x80; };
    size_t before = at, after = at;
    while (before > 0 && isBetween(text[before - 1]))
        --before;
    while (after < text.size() && isBetween(text[after]))
        ++after;
    return before > 0 && after < text.size() && isDigit(text[before - 1]) && isDigit(text[after]);
}

}

void ZAZTextFieldTextRenderer::setMinSize(double size)
{
    if (size == _minSize || !isSet(size))
        return;
    _minSize = size;
    invalidate(kit::Dirty::Data);
}

void ZAZTextFieldTextRenderer::setNativeFilters(std::vector<Value> filters)
{
    if (filters == _nativeFilters) // layouts are applied twice
        return;
    _nativeFilters = std::move(filters);
    TextFills fills(_nativeFilters);
    field().setEffects(std::move(fills.filters));
    field().setPasses(std::move(fills.passes));
    invalidate(kit::Dirty::Data);
}

void ZAZTextFieldTextRenderer::commit()
{
    FieldTextRenderer::commit();
    showAt(format().size);
}

void ZAZTextFieldTextRenderer::showAt(double size)
{
    display::TextSettings settings = format();
    settings.embedded = embedFonts();
    if (!settings.embedded && isNarrow(settings.font))
        settings.letterSpacing = settings.size / -16;
    settings.size = size;
    field().setFormat(settings);
}

Size ZAZTextFieldTextRenderer::measure()
{
    if (std::exchange(_isCut, false))
        commit();
    const double own = format().size;
    field().setWordWrap(wordWrap());
    double width = explicitWidth();
    if (!isSet(width))
        width = std::clamp(std::ceil(field().widthAt(own)), minWidth(), std::max(minWidth(), maxWidth()));
    field().setWidth(width);
    if (width > 1 && !wordWrap()) {
        const double size = sizeFor(width);
        showAt(size);
        cutLineTo(width, size);
    } else
        showAt(own);
    const double height = isSet(explicitHeight()) ? explicitHeight() : maxHeight();
    if (width > 1 && height > 1 && wordWrap()) {
        shrinkTo(height);
        cutTo(height);
    }
    if (isSet(explicitHeight()))
        return {width, explicitHeight()};
    return {width, std::clamp(std::ceil(field().textHeight()), minHeight(), std::max(minHeight(), maxHeight()))};
}

double ZAZTextFieldTextRenderer::sizeFor(double width) const
{
    auto& field = const_cast<ZAZTextFieldTextRenderer*>(this)->field();
    double size = format().size, shown = field.widthAt(size);
    for (int i = 0; i < 10 && shown > width && size > _minSize; ++i) {
        size = std::max(size * width / (shown + 2 * i), _minSize);
        shown = field.widthAt(size);
    }
    return size;
}

void ZAZTextFieldTextRenderer::shrinkTo(double height)
{
    double size = format().size;
    for (int percent = 95; percent > 25 && size > _minSize && field().textHeight() > height; percent -= 5) {
        size *= percent / 100.;
        showAt(std::max(size, _minSize));
    }
}

// Text that doesn't fit even with the smallest letters is cut and ends with "…".
void ZAZTextFieldTextRenderer::cutTo(double height)
{
    cutUntil([&] { return field().textHeight() <= height + overhang * _minSize; });
}

void ZAZTextFieldTextRenderer::cutLineTo(double width, double size)
{
    if (size <= _minSize && field().text().find('\n') == std::string::npos)
        cutUntil([&] { return field().widthAt(size) <= width + overhang * size; });
}

void ZAZTextFieldTextRenderer::cutUntil(const std::function<bool()>& fits)
{
    if (isHTML() || fits())
        return;
    const std::string whole = field().text();
    auto showBytes = [&](size_t count) {
        while (count > 0 && ((whole[count] & 0xC0) == 0x80 || splitsNumber(whole, count)))
            --count;
        field().setText(whole.substr(0, count) + "…");
    };
    size_t least = 0, most = whole.size();
    while (most - least > 1) {
        const size_t middle = (least + most) / 2;
        showBytes(middle);
        (fits() ? least : most) = middle;
    }
    _isCut = least > 0;
    if (_isCut)
        showBytes(least);
    else // the box is lower than a line
        field().setText(whole);
}

void ZAZTextFieldTextRenderer::layOut()
{
    FieldTextRenderer::layOut();
    // A single line is centred vertically.
    field().setY(wordWrap() || !isSet(explicitHeight()) ? 0 : (actualHeight() - field().textHeight()) / 2);
}

double ZAZTextFieldTextRenderer::baseline() const
{
    return FieldTextRenderer::baseline() + const_cast<ZAZTextFieldTextRenderer*>(this)->field().y();
}

void ZAZTextFieldTextRenderer::describe(Describe<ZAZTextFieldTextRenderer>& c)
{
    using T = ZAZTextFieldTextRenderer;
    c.base<FieldTextRenderer>();
    c.property<&T::minSize, &T::setMinSize>();
    c.property<&T::nativeFilters, &T::setNativeFilters>();
    c.fields<&T::smoothing>();
}

// Fills

TextFills::TextFills(const std::vector<Value>& entries)
{
    util::Serialization serializer(util::Serialization::Lenient, &KernelParts::current().random);
    serializer.defaultPackages = {"display", "ui.controls.support"};

    bool hasFill = false;
    passes.emplace_back();
    auto paint = [&]() -> display::TextPass& {
        if (hasFill) {
            passes.back().afterFilters = std::exchange(filters, {});
            passes.emplace_back();
        }
        hasFill = true;
        passes.back().beforeFilters = std::exchange(filters, {});
        return passes.back();
    };
    auto readColor = [](display::TextPass& pass, const Value& value) {
        const double number = value.toNumber();
        if (value.kind() != Value::Kind::Text && (!(number >= 0) || number != std::floor(number)))
            return; // the text keeps its own colour
        const uint32_t argb = toUint32(number);
        pass.color = Color(argb);
        if (argb > 0xFFFFFF)
            pass.alpha = (argb >> 24) / 255.;
    };

    for (const Value& entry : entries) {
        const Ref<Object> object = entry.has("_type") ? serializer.fromNamed<Object>(entry) : entry.as<Object>();
        if (auto* filter = dynamic_cast<display::Filter*>(object.get()))
            filters.push_back(filter);
        else if (auto* gradient = dynamic_cast<support::Gradient*>(object.get()))
            paint().gradient = gradient->fill();
        else if (entry.kind() == Value::Kind::Map && !entry.has("_type")) {
            display::TextPass& pass = paint();
            if (entry.has("color"))
                readColor(pass, entry["color"]);
            pass.blendMode = display::blendModeNamed(entry["blendMode"].text());
        } else if (entry.isPlain())
            readColor(paint(), entry);
    }
    if (hasFill)
        passes.back().afterFilters = std::exchange(filters, {});
    else
        passes.clear();
}

}
