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

    // Filters, and fills between them. A fill is a gradient, a colour (0xFFCC00, or "0x80FFCC00" with alpha), or a colour with a
    // blend mode ({"color": ..., "blendMode": "add"}). Filters before a fill change the shape of the letters, filters after it
    // the result.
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

// The parsed list of filters and fills. Without fills there are no passes, and all entries are plain filters.
struct TextFills {
    std::vector<Ref<display::Filter>> filters;
    std::vector<display::TextPass> passes;
    explicit TextFills(const std::vector<Value>&);
};

}
