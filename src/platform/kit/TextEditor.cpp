#include "kit/TextEditor.h"
#include "reflect/Describe.h"

namespace kit {

void TextEditor::setTextFormat(Ref<display::TextFormat> format)
{
    _textFormat = std::move(format);
    invalidate(Dirty::Styles);
}

void TextEditor::setDisabledTextFormat(Ref<display::TextFormat> format)
{
    _disabledTextFormat = std::move(format);
    invalidate(Dirty::Styles);
}

void TextEditor::setColor(std::optional<Color> color)
{
    _color = color;
    invalidate(Dirty::Styles);
}

void TextEditor::setAutoCapitalize(std::string kind)
{
    // Capitals at the start of sentences aren't supported: they would spoil addresses and passwords.
    rules.capitals = kind == "word" ? Capitals::Words : kind == "all" ? Capitals::All : Capitals::None;
    _autoCapitalize = std::move(kind);
}

display::TextSettings TextEditor::format() const
{
    const Ref<display::TextFormat>& format = !isEnabled() && _disabledTextFormat ? _disabledTextFormat : _textFormat;
    display::TextSettings settings = format ? *format : display::TextSettings();
    settings.color = _color.value_or(settings.color);
    return settings;
}

void TextEditor::describe(Describe<TextEditor>& c)
{
    using T = TextEditor;
    c.base<Control>();
    c.property<&T::textFormat, &T::setTextFormat>();
    c.property<&T::disabledTextFormat, &T::setDisabledTextFormat>();
    c.property<&T::color, &T::setColor>();
    c.property<&T::autoCapitalize, &T::setAutoCapitalize>();
    c.fields<&T::autoCorrect>();
}

}
