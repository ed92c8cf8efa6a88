#pragma once
#include "display/text/TextFormat.h"
#include "kit/Control.h"

namespace display {
class QuadBatch;
class TextField;
}

namespace kit {

// Draws the text of a label, a button or a prompt.
class TextRenderer : public Control {
public:
    const std::string& text() const { return _text; }
    virtual void setText(std::string_view);
    virtual Size measureText() = 0; // with its present limits, without drawing
    virtual double baseline() const = 0;

    // Formats may be shared. After changing a format object itself, invalidate Dirty::Styles.
    const Ref<display::TextFormat>& textFormat() const { return _textFormat; }
    void setTextFormat(Ref<display::TextFormat>);
    const Ref<display::TextFormat>& disabledTextFormat() const { return _disabledTextFormat; } // if null: as when enabled
    void setDisabledTextFormat(Ref<display::TextFormat>);
    static void describe(Describe<TextRenderer>&);

protected:
    const display::TextSettings& format() const; // for the present state

private:
    std::string _text;
    Ref<display::TextFormat> _textFormat, _disabledTextFormat;
};

// Draws with a text field.
class FieldTextRenderer : public TextRenderer {
public:
    FieldTextRenderer();
    display::TextField& field() { return *_field; }
    Size measureText() override;
    double baseline() const override;

    bool wordWrap() const { return _wordWrap; }
    void setWordWrap(bool wrap) { change(_wordWrap, wrap); }
    bool isHTML() const { return _isHTML; } // the text is markup
    void setIsHTML(bool isHTML) { change(_isHTML, isHTML); }
    bool condenseWhite() const { return _condenseWhite; } // in markup a run of blanks and line ends is one blank
    void setCondenseWhite(bool condense) { change(_condenseWhite, condense); }
    bool embedFonts() const { return _embedFonts; } // false: the system's fonts
    void setEmbedFonts(bool embed) { change(_embedFonts, embed); }
    bool snapToPixels() const { return _snapToPixels; }
    void setSnapToPixels(bool snap) { change(_snapToPixels, snap); }
    bool displayAsPassword() const { return _displayAsPassword; } // a dot for each character
    void setDisplayAsPassword(bool hide) { change(_displayAsPassword, hide); }
    bool background() const { return _background; }
    void setBackground(bool background) { change(_background, background); }
    Color backgroundColor() const { return _backgroundColor; }
    void setBackgroundColor(Color color) { change(_backgroundColor, color); }
    bool border() const { return _border; }
    void setBorder(bool border) { change(_border, border); }
    Color borderColor() const { return _borderColor; }
    void setBorderColor(Color color) { change(_borderColor, color); }

    // Layouts may set these, but they have no effect: letters are always drawn as well as the screen allows.
    std::string antiAliasType = "advanced", gridFitType = "pixel";
    double sharpness = 0, thickness = 0;
    Value styleSheet;
    static void describe(Describe<FieldTextRenderer>&);

protected:
    // The steps of drawing, in this order. commit() only runs if the text or its look has changed.
    virtual void commit(); // passes text and format to the field
    virtual Size measure();
    virtual void layOut(); // gives the field the renderer's size
    virtual void redraw(); // draws background and border
    void draw() override;

private:
    template <class T> void change(T& member, T value)
    {
        if (member == value)
            return;
        member = value;
        invalidate(Dirty::Styles);
    }

    const Ref<display::TextField> _field;
    Ref<display::QuadBatch> _box; // background and border; null until one of them is set
    bool _wordWrap = false, _isHTML = false, _condenseWhite = false, _embedFonts = false, _snapToPixels = true;
    bool _displayAsPassword = false, _background = false, _border = false;
    Color _backgroundColor = 0xFFFFFF, _borderColor;
};

// Also used by text editors: dots that replace the characters of a password, and a coloured box.
std::string hidden(std::string_view);
void addBox(display::QuadBatch&, const Rect&, Color, double alpha = 1);

}
