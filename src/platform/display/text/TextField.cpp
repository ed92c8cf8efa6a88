#include "display/text/TextField.h"
#include "base/Error.h"
#include "display/TextureMemory.h"
#include "display/text/Fonts.h"
#include "reflect/Describe.h"

namespace display {

TextField::TextField()
{
    setPlain(_layout.text, "", _style);
}

void TextField::refresh(Stale stale)
{
    _stale = std::max(_stale, stale);
    _ink.dry();
    changed();
}

const TextLayout& TextField::layout() const
{
    Fonts& fonts = Fonts::current();
    if (_fonts != fonts.version())
        _stale = Stale::Shapes;
    if (_stale == Stale::Shapes) {
        _layout.shape(fonts);
        _fonts = fonts.version();
    }
    if (_stale != Stale::Nothing)
        _layout.flow(_flow);
    _stale = Stale::Nothing;
    return _layout;
}

void TextField::setText(std::string_view text)
{
    if (_markup.empty() && text == _layout.text.text)
        return;
    _markup.clear();
    setPlain(_layout.text, text, _style);
    refresh(Stale::Shapes);
}

void TextField::setMarkup(std::string_view markup)
{
    if (markup.empty())
        return setText("");
    if (markup == _markup)
        return;
    _markup = markup;
    display::setMarkup(_layout.text, markup, _style);
    refresh(Stale::Shapes);
}

void TextField::setFormat(const TextSettings& format)
{
    auto length = [](double wanted) { return std::isfinite(wanted) ? wanted : 0; };
    TextStyle style{.font = {format.font, format.bold, format.italic, format.embedded},
        .size = isSet(format.size) ? std::clamp(format.size, smallestLetters, largestLetters) : _style.size,
        .color = format.color,
        .underline = format.underline,
        .kerning = format.kerning,
        .letterSpacing = length(format.letterSpacing)};
    Flow flow{.width = _flow.width,
        .wordWrap = _flow.wordWrap,
        .align = format.align,
        .leading = length(format.leading),
        .indent = length(format.indent),
        .leftMargin = length(format.leftMargin),
        .rightMargin = length(format.rightMargin)};
    if (style == _style && flow == _flow)
        return;
    bool keepsShapes = _markup.empty() && style.font == _style.font && style.kerning == _style.kerning
        && (style.letterSpacing == 0) == (_style.letterSpacing == 0);
    _style = std::move(style);
    _flow = flow;
    if (_markup.empty())
        _layout.text.styles[0] = _style;
    else
        display::setMarkup(_layout.text, _markup, _style);
    refresh(keepsShapes ? Stale::Lines : Stale::Shapes);
}

void TextField::setWordWrap(bool wrap)
{
    if (std::exchange(_flow.wordWrap, wrap) != wrap)
        refresh(Stale::Lines);
}

void TextField::setSnapToPixels(bool snap)
{
    if (std::exchange(_snapsToPixels, snap) != snap)
        changed();
}

double TextField::width() const
{
    return isSet(_flow.width) ? _flow.width : textWidth();
}

void TextField::setWidth(double width)
{
    if (width == _flow.width || (!isSet(width) && !isSet(_flow.width)) || std::isinf(width))
        return;
    _flow.width = std::max(width, 0.);
    refresh(Stale::Lines);
}

double TextField::height() const
{
    return isSet(_height) ? _height : textHeight();
}

void TextField::setHeight(double height)
{
    if (height == _height || (!isSet(height) && !isSet(_height)) || std::isinf(height))
        return;
    _height = std::max(height, 0.);
    refresh(Stale::Nothing);
}

double TextField::widthAt(double size) const
{
    return layout().widthAt(_flow, size);
}

template <class Each> void TextField::eachFilter(Each each) const
{
    for (const Ref<Filter>& filter : _effects.filters)
        each(*filter);
    for (const TextPass& pass : _effects.passes)
        for (const auto* filters : {&pass.beforeFilters, &pass.afterFilters})
            for (const Ref<Filter>& filter : *filters)
                each(*filter);
}

void TextField::setEffects(std::vector<Ref<Filter>> filters)
{
    std::erase(filters, nullptr);
    changeEffects({std::move(filters), std::move(_effects.passes)});
}

void TextField::setPasses(std::vector<TextPass> passes)
{
    changeEffects({std::move(_effects.filters), std::move(passes)});
}

void TextField::changeEffects(TextEffects effects)
{
    eachFilter([this](Filter& filter) { filter.removeUser(*this); });
    _effects = std::move(effects);
    eachFilter([this](Filter& filter) { filter.addUser(*this); });
    refresh(Stale::Nothing);
}

Rect TextField::boundsThrough(const Transform& transform) const
{
    return transform.boundsOf({0, 0, width(), height()});
}

void TextField::paint(Painter& painter)
{
    if (text().empty())
        return;
    uint32_t fontsBefore = _fonts, filters = 0;
    const TextLayout& lines = layout();
    eachFilter([&](Filter& filter) { filters += filter.version(); });
    if (_fonts != fontsBefore || _filters != filters)
        _ink.dry();
    _filters = filters;

    Painter::Saved saved(painter);
    if (_snapsToPixels)
        display::snapToPixels(painter);
    try {
        if (!_ink.paint(painter, lines, {width(), height()}, _effects, Fonts::current()) && !_redraw.isPending())
            _redraw = later(0, [this] { changed(); });
    } catch (const GpuError& error) {
        TextureMemory::lacked(error);
        report(std::current_exception(), "a text"); // once: it is only tried again after a change or with restored textures
    }
}

void TextField::disposing()
{
    eachFilter([this](Filter& filter) { filter.removeUser(*this); });
    _effects = {};
    DisplayObject::disposing();
}

void TextField::describe(Describe<TextField>& c)
{
    using T = TextField;
    c.base<DisplayObject>();
    c.property<&T::text, &T::setText>();
    c.writeOnly<&T::setMarkup>("markup");
    c.writeOnly<[](T& field, const Ref<TextFormat>& format) {
        if (format)
            field.setFormat(*format);
    }>("format");
    c.property<&T::wordWrap, &T::setWordWrap>();
    c.property<&T::snapToPixels, &T::setSnapToPixels>();
    c.property<&T::effects, &T::setEffects>().family("display");
}

}
