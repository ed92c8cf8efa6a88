#pragma once
#include "kit/TextRenderer.h"

namespace display {
struct TextPass;
}

namespace ui::controls::text {

// Draws the texts of all controls. Texts that are too long get smaller letters.
class ZAZTextFieldTextRenderer : public kit::FieldTextRenderer {
public:
    double minSize() const { return _minSize; } // smallest size of letters, in points
    void setMinSize(double);

    // Filters, and fills between them: a gradient, a colour (0xFFCC00, "0x80FFCC00" with its alpha), or a colour with a blend
    // mode
    // ({"color": ..., "blendMode": "add"}). What stands before a fill shapes the letters, what comes after it works on the
    // result.
    const std::vector<Value>& nativeFilters() const { return _nativeFilters; }
    void setNativeFilters(std::vector<Value>);

    std::string smoothing = "none"; // not used for drawing, but layouts may read it
    double baseline() const override;
    static void describe(Describe<ZAZTextFieldTextRenderer>&);

protected:
    void commit() override;
    Size measure() override;
    void layOut() override;

private:
    void showAt(double size);
    double sizeFor(double width) const;
    void shrinkTo(double height);
    void cutTo(double height);
    void cutLineTo(double width, double size);
    void cutUntil(const std::function<bool()>& fits);

    double _minSize = 6;
    bool _isCut = false; // the field contains only a part of the text
    std::vector<Value> _nativeFilters;
};

// Reads such a list. Without fills there are no passes and all are plain filters.
struct TextFills {
    std::vector<Ref<display::Filter>> filters;
    std::vector<display::TextPass> passes;
    explicit TextFills(const std::vector<Value>&);
};

}
