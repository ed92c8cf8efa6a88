#pragma once
#include "kit/Control.h"
#include "kit/Forward.h"

namespace kit {

// A text on the screen.
class Label : public Control {
public:
    const std::string& text() const { return _text; }
    virtual void setText(std::string_view);
    TextRenderer& textRenderer(); // made when first asked for
    double baseline() const; // from its top to the base line of the first line
    static void describe(Describe<Label>&);

protected:
    ~Label() override;
    void disposing() override;

    virtual Ref<TextRenderer> makeTextRenderer(); // the one that the theme gives
    virtual void attachTextRenderer(Ref<TextRenderer>);
    virtual bool autoSizeIfNeeded(); // measures; true when the size is another one
    virtual void layOut(); // places the renderer
    void passText(); // hands the text to the renderer now
    void draw() override;

private:
    std::string _text;
    Ref<TextRenderer> _textRenderer;
};

}
