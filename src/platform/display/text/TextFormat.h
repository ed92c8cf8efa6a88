#pragma once
#include "display/text/TextLayout.h"

namespace display {

// How texts look. Controls may share one and change it in place; a text field takes over its values each time it is set.
class TextFormat : public Object {
public:
    std::string font = "_sans";
    double size = 12; // points
    Color color;
    bool bold = false, italic = false, underline = false;
    TextAlign align = TextAlign::Left;
    double letterSpacing = 0, leading = 0, indent = 0, leftMargin = 0, rightMargin = 0;
    bool kerning = true;
    bool embedded = true; // false: the system's fonts only

    TextStyle style() const;
    static void describe(Describe<TextFormat>&);
};

}
