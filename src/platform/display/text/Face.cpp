/*
 * Reads one font through two libraries over the same bytes: HarfBuzz looks up characters and
 * serves for shaping, FreeType draws. The constructor decides whether glyphs come from outlines or
 * from color pictures, and draw() follows that choice. Bold and italic are imitated on outlines
 * only. Drawing changes the size and the glyph slot inside the FreeType face, so two calls must
 * not overlap on one face, although draw() is const.
 */
#include "display/text/Face.h"
#include "base/Error.h"
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ot.h>
#include <hb.h>

namespace display {

namespace {

// Imitated bold makes stems thicker by this part of an em.
constexpr int boldness = 28;
// Imitated italic leans by 12 degrees.
constexpr FT_Fixed lean = 0x366A;

// Emoji have pictures of one size only. Each pixel of the smaller picture is the average of those that it covers.
void shrink(const FT_Bitmap& from, double factor, GlyphPicture& to)
{
    to.width = std::max(1, int(std::lround(from.width * factor)));
    to.height = std::max(1, int(std::lround(from.rows * factor)));
    to.pixels.resize(size_t(to.width) * to.height * 4);
    uint8_t* pixel = to.pixels.data();
    for (int y = 0; y < to.height; ++y) {
        // The rows from top up to, but not including, bottom are averaged. With 136 rows shrunk to
        // 20, the first takes rows 0 to 5 and the second 6 to 12. At least one row is taken, or
        // count would be 0 when a picture is enlarged.
        int top = int(int64_t(y) * from.rows / to.height),
            bottom = std::max(top + 1, int(int64_t(y + 1) * from.rows / to.height));
        for (int x = 0; x < to.width; ++x, pixel += 4) {
            int left = int(int64_t(x) * from.width / to.width);
            int right = std::max(left + 1, int(int64_t(x + 1) * from.width / to.width));
            std::array<unsigned, 4> sums{};
            for (int row = top; row < bottom; ++row)
                for (int column = left; column < right; ++column)
                    for (int channel = 0; channel < 4; ++channel)
                        sums[channel] += from.buffer[row * from.pitch + column * 4 + channel];
            unsigned count = (bottom - top) * (right - left);
            // Adding half the count rounds to the nearest value. As the colors are premultiplied,
            // transparent pixels don't tint the average.
            for (int channel = 0; channel < 4; ++channel)
                pixel[channel] = (sums[channel] + count / 2) / count;
        }
    }
}

}

Face::Face(FT_LibraryRec_& library, const std::string& file, int index, Imitation imitation)
    : _imitation(imitation)
{
    // HarfBuzz and FreeType share the mapped file.
    std::unique_ptr<hb_blob_t, decltype(&hb_blob_destroy)> blob(hb_blob_create_from_file_or_fail(file.c_str()), &hb_blob_destroy);
    if (!blob)
        throw DataError("no such font file", Value::map({{"file", file}}));
    unsigned length;
    const char* bytes = hb_blob_get_data(blob.get(), &length);
    if (FT_New_Memory_Face(&library, reinterpret_cast<const FT_Byte*>(bytes), length, index, &_drawer))
        throw DataError("not a font", Value::map({{"file", file}}));
    // A font with color but without pictures of fixed sizes counts as an outline font.
    _isColored = FT_HAS_COLOR(_drawer) && _drawer->num_fixed_sizes > 0;
    if (!FT_IS_SFNT(_drawer) || (!FT_IS_SCALABLE(_drawer) && !_isColored)) {
        // The destructor doesn't run when a constructor throws, so the FreeType face is released
        // here.
        FT_Done_Face(_drawer);
        throw DataError("a font of a kind that we cannot use", Value::map({{"file", file}}));
    }

    // The upper half of the index selects a face within a variable font.
    hb_face_t* face = hb_face_create(blob.get(), index & 0xFFFF); // keeps the blob alive, whose bytes _drawer reads
    _shaper = hb_font_create(face);
    // The index counts instances from 1, HarfBuzz from 0. 0x20001 means face 1 with HarfBuzz's
    // instance 1; an upper half of 0 leaves the default. FreeType got the whole index above and
    // splits it itself.
    if (index >> 16)
        hb_font_set_var_named_instance(_shaper, (index >> 16) - 1);
    _units = int(hb_face_get_upem(face)); // never 0
    hb_face_destroy(face);

    hb_font_extents_t extents{};
    hb_font_get_h_extents(_shaper, &extents);
    _ascent = extents.ascender;
    _descent = -extents.descender;
    _underline = -_drawer->underline_position;
    // At least 1/40 em, so a font that states 0 still gets a visible line: 25 of 1000 units.
    _underlineThickness = std::max<int>(_drawer->underline_thickness, _units / 40);
    // The same part of an em by which drawOutline() widens the glyphs, so advances and pictures
    // grow together: 1000 units give 35.
    _boldness = _imitation.bold ? _units / boldness : 0;
    for (char32_t character = ' '; character < 127 && _hasLatin; ++character)
        _hasLatin = has(character);
}

Face::~Face()
{
    // FreeType goes first: it still reads the bytes that are kept alive through _shaper.
    FT_Done_Face(_drawer);
    hb_font_destroy(_shaper);
}

bool Face::has(char32_t character) const
{
    hb_codepoint_t glyph;
    return hb_font_get_nominal_glyph(_shaper, character, &glyph);
}

bool Face::draw(uint32_t glyph, double size, double shift, GlyphPicture& picture) const
{
    // Colored glyphs ignore the shift and stay on whole pixels.
    return _isColored ? drawColored(glyph, size, picture) : drawOutline(glyph, size, shift, picture);
}

bool Face::drawOutline(uint32_t glyph, double size, double shift, GlyphPicture& picture) const
{
    // At 72 dpi a point is a pixel, so the size can be passed in 64ths of a pixel. Without hinting
    // the shapes keep the font's proportions.
    if (FT_Set_Char_Size(_drawer, 0, std::lround(size * 64), 72, 72)
        || FT_Load_Glyph(_drawer, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP))
        return false;
    FT_GlyphSlot slot = _drawer->glyph;
    if (slot->format != FT_GLYPH_FORMAT_OUTLINE)
        return false;
    if (_imitation.bold)
        FT_Outline_EmboldenXY(&slot->outline, std::lround(size * 64 / boldness), 0);
    if (_imitation.italic) {
        // Moves each point to the right by about 0.21 of its height: 10 pixels above the baseline
        // that is 2.1 pixels, on the baseline nothing.
        FT_Matrix matrix{0x10000, lean, 0, 0x10000};
        FT_Outline_Transform(&slot->outline, &matrix);
    }
    FT_Outline_Translate(&slot->outline, std::lround(shift * 64), 0);
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) || !slot->bitmap.width || !slot->bitmap.rows)
        return false;

    const FT_Bitmap& bitmap = slot->bitmap;
    picture.left = slot->bitmap_left;
    picture.top = slot->bitmap_top;
    picture.width = int(bitmap.width);
    picture.height = int(bitmap.rows);
    picture.isColored = false;
    picture.pixels.resize(size_t(picture.width) * picture.height);
    // FreeType's rows are `pitch` bytes apart, which can be more than the width; ours have no
    // gaps.
    for (int y = 0; y < picture.height; ++y)
        std::memcpy(&picture.pixels[size_t(y) * picture.width], bitmap.buffer + ptrdiff_t(y) * bitmap.pitch, picture.width);
    return true;
}

bool Face::drawColored(uint32_t glyph, double size, GlyphPicture& picture) const
{
    // The largest pictures are used, because shrinking loses less than enlarging.
    int best = 0;
    for (int strike = 1; strike < _drawer->num_fixed_sizes; ++strike)
        if (_drawer->available_sizes[strike].y_ppem > _drawer->available_sizes[best].y_ppem)
            best = strike;
    if (FT_Select_Size(_drawer, best) || FT_Load_Glyph(_drawer, glyph, FT_LOAD_COLOR))
        return false;
    FT_GlyphSlot slot = _drawer->glyph;
    if (slot->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA || !slot->bitmap.width || !slot->bitmap.rows)
        return false;
    // y_ppem is in 64ths of a pixel. Pictures of 109 pixels have 6976, so a size of 20 gives 1280
    // / 6976, about 0.18. The offsets below need the same factor to keep the picture in place
    // relative to the pen.
    double factor = size * 64 / _drawer->available_sizes[best].y_ppem;
    shrink(slot->bitmap, factor, picture);
    picture.left = int(std::lround(slot->bitmap_left * factor));
    picture.top = int(std::lround(slot->bitmap_top * factor));
    picture.isColored = true;
    return true;
}

}
