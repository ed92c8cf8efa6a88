#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct FT_FaceRec_;
struct FT_LibraryRec_;
struct hb_font_t;

namespace display {

// Which of bold and italic a face must imitate.
struct Imitation {
    bool bold = false, italic = false;
    bool operator==(const Imitation&) const = default;
};

// A drawn glyph. `left` and `top` are measured from the pen, to the right and upwards.
struct GlyphPicture {
    int left = 0, top = 0, width = 0, height = 0;
    bool isColored = false; // four bytes per pixel (blue, green, red, alpha; premultiplied) instead of one
    std::vector<uint8_t> pixels;
};

// One face of a font file. All measures are in units of the font, so texts grow exactly in proportion to their size.
class Face {
public:
    Face(FT_LibraryRec_&, const std::string& file, int index, Imitation); // DataError if the file isn't a font
    ~Face();
    Face(const Face&) = delete;

    bool has(char32_t) const;
    bool hasLatin() const { return _hasLatin; } // has all printable characters of ASCII
    bool isColored() const { return _isColored; }

    int units() const { return _units; } // units per em
    int ascent() const { return _ascent; }
    int descent() const { return _descent; } // below the baseline, as a positive number
    int underline() const { return _underline; } // from the baseline down to the middle of the underline
    int underlineThickness() const { return _underlineThickness; }
    int extraAdvance() const { return _boldness; } // the additional width of an imitated bold glyph
    hb_font_t* shaper() const { return _shaper; }

    // `size` is one em in pixels, `shift` moves the glyph to the right by a part of a pixel. False if the glyph is empty.
    bool draw(uint32_t glyph, double size, double shift, GlyphPicture&) const;

private:
    bool drawOutline(uint32_t glyph, double size, double shift, GlyphPicture&) const;
    bool drawColored(uint32_t glyph, double size, GlyphPicture&) const;

    const Imitation _imitation;
    hb_font_t* _shaper = nullptr;
    FT_FaceRec_* _drawer = nullptr;
    int _units = 0, _ascent = 0, _descent = 0, _underline = 0, _underlineThickness = 0, _boldness = 0;
    bool _hasLatin = true, _isColored = false;
};

}
