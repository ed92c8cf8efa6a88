#pragma once
#include "display/text/TextLayout.h"

namespace display {

// The values of a format, for those who change some of them for one text.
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

// How texts look. Controls may share one and change it in place; a text field takes over its values each time it is set.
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
