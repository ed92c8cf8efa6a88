#pragma once
#include "kit/Control.h"
#include "kit/Forward.h"

namespace kit {

// A control that shows a text.
class Label : public Control {
public:
    const std::string& text() const { return _text; }
    virtual void setText(std::string_view);
    virtual void setPlainText(std::string_view text) { setText(text); } // as it is, also on labels that translate
    TextRenderer& textRenderer(); // created at the first call
    double baseline() const; // from its top to the baseline of the first line
    static void describe(Describe<Label>&);

protected:
    ~Label() override;
    void disposing() override;

    virtual Ref<TextRenderer> makeTextRenderer(); // the theme's, unless overridden
    virtual void attachTextRenderer(Ref<TextRenderer>);
    virtual bool autoSizeIfNeeded(); // measures the text; true if the size has changed
    virtual void layOut(); // places the renderer
    void passText(); // passes the text to the renderer now
    void draw() override;

private:
    std::string _text;
    Ref<TextRenderer> _textRenderer;
};

}
