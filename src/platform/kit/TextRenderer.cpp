#include "kit/TextRenderer.h"
#include "display/Quad.h"
#include "display/QuadBatch.h"
#include "display/text/Borders.h"
#include "display/text/TextField.h"
#include "reflect/Describe.h"

namespace kit {

namespace {

std::string condensed(std::string_view markup)
{
    std::string result;
    for (char letter : markup) {
        bool isBlank = letter == ' ' || letter == '\t' || letter == '\n' || letter == '\r';
        if (!isBlank || result.empty() || result.back() != ' ')
            result += isBlank ? ' ' : letter;
    }
    return result;
}

}

std::string hidden(std::string_view text)
{
    std::string dots;
    for (size_t character = text.empty() ? 0 : display::borders(text, display::Border::Character).size() - 1; character > 0;
         --character)
        dots += "\u2022";
    return dots;
}

void addBox(display::QuadBatch& batch, const Rect& box, Color color, double alpha)
{
    auto quad = make<display::Quad>(box.width, box.height, color);
    quad->setX(box.x);
    quad->setY(box.y);
    batch.add(*quad, alpha);
}

void TextRenderer::setText(std::string_view text)
{
    if (text == _text)
        return;
    _text = text;
    invalidate(Dirty::Data);
}

void TextRenderer::setTextFormat(Ref<display::TextFormat> format)
{
    if (format == _textFormat)
        return;
    _textFormat = std::move(format);
    invalidate(Dirty::Styles);
}

void TextRenderer::setDisabledTextFormat(Ref<display::TextFormat> format)
{
    if (format == _disabledTextFormat)
        return;
    _disabledTextFormat = std::move(format);
    invalidate(Dirty::Styles);
}

const display::TextSettings& TextRenderer::format() const
{
    static const display::TextSettings plain;
    const Ref<display::TextFormat>& format = !isEnabled() && _disabledTextFormat ? _disabledTextFormat : _textFormat;
    return format ? *format : plain;
}

void TextRenderer::describe(Describe<TextRenderer>& c)
{
    using T = TextRenderer;
    c.base<Control>();
    c.property<&T::text, &T::setText>();
    c.property<&T::textFormat, &T::setTextFormat>();
    c.property<&T::disabledTextFormat, &T::setDisabledTextFormat>();
}

FieldTextRenderer::FieldTextRenderer()
    : _field(make<display::TextField>())
{
    addChild(_field);
}

double FieldTextRenderer::baseline() const
{
    return _field->baseline();
}

Size FieldTextRenderer::measureText()
{
    if (isInvalid(Dirty::Data | Dirty::Styles | Dirty::State))
        commit();
    return measure();
}

void FieldTextRenderer::draw()
{
    if (isInvalid(Dirty::Data | Dirty::Styles | Dirty::State))
        commit();
    Size size = measure();
    setMeasuredSize(size.width, size.height);
    layOut();
    redraw();
}

void FieldTextRenderer::commit()
{
    display::TextSettings settings = format();
    settings.embedded = _embedFonts;
    _field->setFormat(settings);
    _field->setSnapToPixels(_snapToPixels);
    if (_displayAsPassword)
        _field->setText(hidden(text()));
    else if (_isHTML)
        _field->setMarkup(_condenseWhite ? condensed(text()) : text());
    else
        _field->setText(text());
}

Size FieldTextRenderer::measure()
{
    _field->setWordWrap(_wordWrap);
    double width = explicitWidth();
    if (!isSet(width))
        width = std::clamp(_field->widthAt(), minWidth(), std::max(minWidth(), maxWidth()));
    _field->setWidth(width);
    return {width, isSet(explicitHeight()) ? explicitHeight() : _field->textHeight()};
}

void FieldTextRenderer::layOut()
{
    _field->setWidth(actualWidth());
    _field->setHeight(actualHeight());
}

void FieldTextRenderer::redraw()
{
    if (!_background && !_border && !_box)
        return;
    if (!_box)
        addChildAt(_box = make<display::QuadBatch>(), 0);
    _box->reset();
    double width = actualWidth(), height = actualHeight();
    if (_background)
        addBox(*_box, {0, 0, width, height}, _backgroundColor);
    if (_border)
        for (const Rect& side :
            {Rect{0, 0, width, 1}, {0, height - 1, width, 1}, {0, 1, 1, height - 2}, {width - 1, 1, 1, height - 2}})
            addBox(*_box, side, _borderColor);
}

void FieldTextRenderer::describe(Describe<FieldTextRenderer>& c)
{
    using T = FieldTextRenderer;
    c.base<TextRenderer>();
    c.property<&T::wordWrap, &T::setWordWrap>();
    c.property<&T::isHTML, &T::setIsHTML>();
    c.property<&T::condenseWhite, &T::setCondenseWhite>();
    c.property<&T::embedFonts, &T::setEmbedFonts>();
    c.property<&T::snapToPixels, &T::setSnapToPixels>();
    c.property<&T::displayAsPassword, &T::setDisplayAsPassword>();
    c.property<&T::background, &T::setBackground>();
    c.property<&T::backgroundColor, &T::setBackgroundColor>();
    c.property<&T::border, &T::setBorder>();
    c.property<&T::borderColor, &T::setBorderColor>();
    c.fields<&T::antiAliasType, &T::gridFitType, &T::sharpness, &T::thickness, &T::styleSheet>();
}

}
