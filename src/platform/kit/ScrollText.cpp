#include "kit/ScrollText.h"
#include "kit/TextRenderer.h"
#include "reflect/Describe.h"

namespace kit {

ScrollText::ScrollText()
    : Scroller(make<ScrollContent>())
    , _renderer(make<FieldTextRenderer>())
{
    _renderer->setWordWrap(true);
    holder().addChild(_renderer);
}

ScrollText::~ScrollText() = default;

const std::string& ScrollText::text() const
{
    return _renderer->text();
}

void ScrollText::setText(std::string_view text)
{
    _renderer->setText(text);
    invalidate(Dirty::Data);
}

bool ScrollText::isHTML() const
{
    return _renderer->isHTML();
}

void ScrollText::setIsHTML(bool isHTML)
{
    _renderer->setIsHTML(isHTML);
    invalidate(Dirty::Data);
}

const Ref<display::TextFormat>& ScrollText::textFormat() const
{
    return _renderer->textFormat();
}

void ScrollText::setTextFormat(Ref<display::TextFormat> format)
{
    _renderer->setTextFormat(std::move(format));
    invalidate(Dirty::Styles);
}

Size ScrollText::measureContent(Size view)
{
    _renderer->setEnabled(isEnabled());
    _renderer->setWidth(view.width);
    _renderer->validate();
    return {_renderer->actualWidth(), _renderer->actualHeight()};
}

void ScrollText::describe(Describe<ScrollText>& c)
{
    using T = ScrollText;
    c.base<Scroller>();
    c.property<&T::text, &T::setText>();
    c.property<&T::isHTML, &T::setIsHTML>();
    c.property<&T::textFormat, &T::setTextFormat>();
}

}
