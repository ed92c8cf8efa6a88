#pragma once
#include "display/text/TextFormat.h"
#include "kit/Control.h"
#include "kit/EditedText.h"

namespace kit {

// What a player types into, behind a text input. It dispatches "change" (a ChangeEvent) and "enter".
class TextEditor : public Control {
public:
    virtual const std::string& text() const = 0;
    virtual void setText(std::string_view) = 0; // by code: no restriction applies
    virtual void selectRange(size_t begin, size_t end) = 0; // bytes, moved back to character borders
    virtual bool isEmpty() const = 0; // nothing shows, not even what an input method is about to write
    virtual void startTyping() = 0; // it has the keyboard until it stops
    virtual void stopTyping() = 0;
    virtual void press(Point, int tapCount) = 0; // where the player touches the text, in own coordinates
    virtual void drag(Point) = 0; // and where he moves to
    virtual Size measureText() = 0;
    virtual double baseline() const = 0;

    EditedText::Rules rules; // what may be typed; whoever changes how it looks (isPassword, multiline) invalidates the data
    bool isEditable = true;

    const Ref<display::TextFormat>& textFormat() const { return _textFormat; }
    void setTextFormat(Ref<display::TextFormat>);
    const Ref<display::TextFormat>& disabledTextFormat() const { return _disabledTextFormat; }
    void setDisabledTextFormat(Ref<display::TextFormat>);
    std::optional<Color> color() const { return _color; } // in place of the format's
    void setColor(std::optional<Color>);
    const std::string& autoCapitalize() const { return _autoCapitalize; } // "word", "all"; anything else changes no letter
    void setAutoCapitalize(std::string);
    bool autoCorrect = false; // phones have it; a keyboard does not
    static void describe(Describe<TextEditor>&);

protected:
    display::TextSettings format() const; // of the present state

private:
    Ref<display::TextFormat> _textFormat, _disabledTextFormat;
    std::optional<Color> _color;
    std::string _autoCapitalize = "none";
};

}
