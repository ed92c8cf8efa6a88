#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct FT_FaceRec_;
struct FT_LibraryRec_;
struct hb_font_t;

namespace display {

// How a face looks that has to stand in for a bold or italic one.
struct Imitation {
    bool bold = false, italic = false;
    bool operator==(const Imitation&) const = default;
};

// One drawn glyph. Its left and top edge are counted from the pen, upwards and to the right.
struct GlyphPicture {
    int left = 0, top = 0, width = 0, height = 0;
    bool isColored = false; // four bytes a pixel (blue, green, red, alpha; multiplied) in place of one
    std::vector<uint8_t> pixels;
};

// One face of a font file. All measures are in units of the font, so a text grows exactly in proportion to its size.
class Face {
public:
    Face(FT_LibraryRec_&, const std::string& file, int index, Imitation); // DataError when it is no font
    ~Face();
    Face(const Face&) = delete;

    bool has(char32_t) const;
    bool hasLatin() const { return _hasLatin; } // every printable character of ASCII
    bool isColored() const { return _isColored; }

    int units() const { return _units; } // one em
    int ascent() const { return _ascent; }
    int descent() const { return _descent; } // below the base line, above 0
    int underline() const { return _underline; } // from the base line down to the middle of the line
    int underlineThickness() const { return _underlineThickness; }
    int extraAdvance() const { return _boldness; } // what an imitated bold glyph is wider
    hb_font_t* shaper() const { return _shaper; }

    // `size` is one em in pixels, `shift` moves the glyph to the right by a part of a pixel. False when nothing shows.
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
