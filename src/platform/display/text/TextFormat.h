#pragma once
#include "display/text/TextLayout.h"

namespace display {

// The values of a text format. They can be copied, to change some of them for one text.
struct TextSettings {
    std::string font = "_sans";
    double size = 12; // points
    Color color;
    bool bold = false, italic = false, underline = false;
    TextAlign align = TextAlign::Left;
    double letterSpacing = 0, leading = 0, indent = 0, leftMargin = 0, rightMargin = 0;
    bool kerning = true;
    bool embedded = true; // false: the system's fonts only
};

// A text format that controls may share and change. A text field copies the values each time the format is set.
class TextFormat : public Object, public TextSettings {
public:
    TextFormat() = default;
    explicit TextFormat(const TextSettings& settings)
        : TextSettings(settings)
    {
    }
    static void describe(Describe<TextFormat>&);
};

}
