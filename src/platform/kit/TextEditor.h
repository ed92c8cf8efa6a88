#pragma once
#include "display/text/TextFormat.h"
#include "kit/Control.h"
#include "kit/EditedText.h"

namespace kit {

// The editable text inside a TextInput. It sends "change" (a ChangeEvent) and "enter".
class TextEditor : public Control {
public:
    virtual const std::string& text() const = 0;
    virtual void setText(std::string_view) = 0; // for code: no restriction applies
    virtual void selectRange(size_t begin, size_t end) = 0; // bytes, moved back to character borders
    virtual bool isEmpty() const = 0; // nothing is shown, not even the text of an input method
    virtual void startTyping() = 0; // it gets the typed text until stopTyping()
    virtual void stopTyping() = 0;
    virtual void press(Point, int tapCount) = 0; // the player has pressed here, in own coordinates
    virtual void drag(Point) = 0; // the finger has moved here
    virtual Size measureText() = 0;
    virtual double baseline() const = 0;

    EditedText::Rules rules; // after a change of isPassword or multiline, invalidate Dirty::Data
    bool isEditable = true;

    const Ref<display::TextFormat>& textFormat() const { return _textFormat; }
    void setTextFormat(Ref<display::TextFormat>);
    const Ref<display::TextFormat>& disabledTextFormat() const { return _disabledTextFormat; }
    void setDisabledTextFormat(Ref<display::TextFormat>);
    std::optional<Color> color() const { return _color; } // replaces that of the format
    void setColor(std::optional<Color>);
    const std::string& autoCapitalize() const { return _autoCapitalize; } // "word", "all"; other values have no effect
    void setAutoCapitalize(std::string);
    bool autoCorrect = false; // layouts may set it, but it has no effect
    static void describe(Describe<TextEditor>&);

protected:
    display::TextSettings format() const; // for the present state

private:
    Ref<display::TextFormat> _textFormat, _disabledTextFormat;
    std::optional<Color> _color;
    std::string _autoCapitalize = "none";
};

}
