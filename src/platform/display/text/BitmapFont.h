#pragma once
#include "base/Object.h"
#include "display/Image.h"
#include <string_view>
#include <unordered_map>

namespace display {

// A character of a bitmap font. All lengths are in points.
class BitmapGlyph {
public:
    double xAdvance = 0, xOffset = 0, yOffset = 0;
    Ref<Texture> texture; // null for blanks

    double kerning(char32_t previous) const; // the additional distance from that previous character
    Ref<Image> makeImage() const;

private:
    friend class BitmapFont;
    std::vector<std::pair<char32_t, double>> _kernings; // by the previous character, ascending
};

// A font whose characters are parts of one texture.
class BitmapFont : public Object {
public:
    // Reads a description in the XML format of BMFont. DataError if it is broken or has more than one page.
    BitmapFont(Ref<Texture>, std::string_view description);

    double size() const { return _size; } // as given in the description
    double lineHeight() const { return _lineHeight; } // in points, like all that follows
    double baseline() const { return _baseline; }
    const BitmapGlyph* glyph(char32_t) const; // null if the font has neither the character nor a similar one

private:
    double _size = 0, _lineHeight = 0, _baseline = 0;
    std::unordered_map<char32_t, BitmapGlyph> _glyphs;
};

}
