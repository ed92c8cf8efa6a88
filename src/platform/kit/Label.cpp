#include "kit/Label.h"
#include "kit/Services.h"
#include "kit/TextRenderer.h"
#include "reflect/Describe.h"

namespace kit {

Label::~Label() = default;

void Label::disposing()
{
    Control::disposing();
    _textRenderer = nullptr;
}

void Label::setText(std::string_view text)
{
    if (text == _text)
        return;
    _text = text;
    invalidate(Dirty::Data);
}

TextRenderer& Label::textRenderer()
{
    if (!_textRenderer)
        attachTextRenderer(makeTextRenderer());
    return *_textRenderer;
}

Ref<TextRenderer> Label::makeTextRenderer()
{
    return Services::current().makeTextRenderer();
}

void Label::attachTextRenderer(Ref<TextRenderer> renderer)
{
    if (_textRenderer)
        _textRenderer->removeFromParent(true);
    _textRenderer = std::move(renderer);
    addChild(_textRenderer);
    invalidate();
}

double Label::baseline() const
{
    return _textRenderer ? _textRenderer->y() + _textRenderer->baseline() : 0;
}

void Label::passText()
{
    textRenderer().setText(_text);
}

void Label::draw()
{
    TextRenderer& renderer = textRenderer();
    if (isInvalid(Dirty::Styles | Dirty::TextRenderer)) // formats may have changed in place
        renderer.invalidate(Dirty::Styles);
    if (isInvalid(Dirty::Data))
        passText();
    if (isInvalid(Dirty::State))
        renderer.setEnabled(isEnabled());
    if (autoSizeIfNeeded() || isInvalid(Dirty::Size))
        layOut();
}

bool Label::autoSizeIfNeeded()
{
    TextRenderer& renderer = textRenderer();
    renderer.setMaxWidth(maxWidth());
    renderer.setMaxHeight(maxHeight());
    renderer.setSize(explicitWidth(), explicitHeight());
    if (isSet(explicitWidth()) && isSet(explicitHeight()))
        return false;
    Size size = renderer.measureText();
    return setMeasuredSize(size.width, size.height);
}

void Label::layOut()
{
    textRenderer().setWidth(actualWidth());
    textRenderer().validate();
}

void Label::describe(Describe<Label>& c)
{
    using T = Label;
    c.base<Control>();
    c.property<&T::text, &T::setText>();
    c.part<&T::textRenderer>("textRendererProperties");
}

}
