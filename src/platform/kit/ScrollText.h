#pragma once
#include "display/text/TextFormat.h"
#include "kit/Scroller.h"

namespace kit {

class FieldTextRenderer;

// A long text that wraps at the visible width and scrolls.
class ScrollText : public Scroller {
public:
    ScrollText();
    const std::string& text() const;
    void setText(std::string_view);
    bool isHTML() const; // the text is markup
    void setIsHTML(bool);
    const Ref<display::TextFormat>& textFormat() const;
    void setTextFormat(Ref<display::TextFormat>);
    static void describe(Describe<ScrollText>&);

protected:
    ~ScrollText() override;
    Size measureContent(Size view) override;

private:
    const Ref<FieldTextRenderer> _renderer;
};

}
