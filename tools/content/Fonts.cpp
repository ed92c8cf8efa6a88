#include "Drawing.h"
#include "Steps.h"
#include "base/Text.h"
#include "data/Json.h"
#include "display/ImageFiles.h"
#include "display/text/SystemFonts.h"
#include <cmath>
#include <filesystem>
#include <ft2build.h>
#include <set>
#include FT_FREETYPE_H
#include FT_BBOX_H
#include FT_OUTLINE_H
#include <hb-ft.h>

// Draws bitmap fonts. A font's file has {"family", "bold", "size", "characters", "margin", "spacing", "defs": SVG, "paint":
// [attributes of a path]}. Each entry of "paint" is a layer, the lowest first. Its coordinates are pixels: y is 0 at the baseline
// and about -size at the top of the letters. "ascent" and "lineHeight" hold the letters in their place where versions of the
// family differ in them.
namespace pack {

namespace {

constexpr std::string_view facesFile = "fonts/faces.json";
constexpr int apart = 2;

struct Glyph {
    char32_t code = 0;
    std::string outline;
    int left = 0, top = 0, width = 0, height = 0; // the painted box relative to the pen; y is 0 at the baseline
    int x = 0, y = 0;
    double advance = 0;
};

display::FontFile fileOf(const Value& font)
{
    const std::string family = font["family"].toText();
    auto file = display::SystemFonts::installed().named(family, font["bold"].truth(), font["italic"].truth());
    if (!file)
        throw Error("the font \"" + family + "\" is not installed (tools/setup does it)");
    return *file;
}

class Letters {
public:
    Letters(const display::FontFile& file, double size)
    {
        if (FT_Init_FreeType(&_library) || FT_New_Face(_library, file.path.c_str(), file.index, &_face)
            || FT_Set_Char_Size(_face, FT_F26Dot6(size * 64), 0, 72, 72))
            throw Error("cannot read the font " + file.path);
        _shaper = hb_ft_font_create_referenced(_face);
        hb_ft_font_set_load_flags(_shaper, FT_LOAD_NO_HINTING);
    }
    ~Letters()
    {
        hb_font_destroy(_shaper);
        FT_Done_Face(_face);
        FT_Done_FreeType(_library);
    }
    Letters(const Letters&) = delete;

    double ascent() const { return _face->size->metrics.ascender / 64.0; }
    double lineHeight() const { return _face->size->metrics.height / 64.0; }

    // The width of a text, including the font's kerning.
    double width(std::u32string_view text) const
    {
        hb_buffer_t* buffer = hb_buffer_create();
        hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()), int(text.size()), 0, int(text.size()));
        hb_buffer_guess_segment_properties(buffer);
        hb_shape(_shaper, buffer, nullptr, 0);
        unsigned count = 0;
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
        double all = 0;
        for (unsigned i = 0; i < count; ++i)
            all += positions[i].x_advance / 64.0;
        hb_buffer_destroy(buffer);
        return all;
    }

    Glyph glyph(char32_t code, int margin) const
    {
        const FT_UInt index = FT_Get_Char_Index(_face, code);
        if (!index || FT_Load_Glyph(_face, index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP))
            throw Error("the font has no character " + std::to_string(uint32_t(code)));
        Glyph glyph{.code = code, .outline = outline(), .advance = width({&code, 1})};
        if (glyph.outline.empty())
            return glyph;
        FT_BBox box;
        FT_Outline_Get_BBox(&_face->glyph->outline, &box);
        glyph.left = int(std::floor(box.xMin / 64.0)) - margin;
        glyph.top = -int(std::ceil(box.yMax / 64.0)) - margin;
        glyph.width = int(std::ceil(box.xMax / 64.0)) + margin - glyph.left;
        glyph.height = -int(std::floor(box.yMin / 64.0)) + margin - glyph.top;
        return glyph;
    }

private:
    std::string outline() const
    {
        struct Pen {
            std::string path;
            void add(char step, std::initializer_list<const FT_Vector*> points)
            {
                path += step;
                for (const FT_Vector* point : points)
                    path += std::to_string(point->x / 64.0) + " " + std::to_string(-point->y / 64.0) + " ";
            }
        } pen;
        FT_Outline_Funcs steps{};
        steps.move_to = [](const FT_Vector* to, void* user) {
            Pen& pen = *static_cast<Pen*>(user);
            pen.path += pen.path.empty() ? "" : "Z";
            pen.add('M', {to});
            return 0;
        };
        steps.line_to = [](const FT_Vector* to, void* pen) { return static_cast<Pen*>(pen)->add('L', {to}), 0; };
        steps.conic_to = [](const FT_Vector* by, const FT_Vector* to, void* pen) {
            return static_cast<Pen*>(pen)->add('Q', {by, to}), 0;
        };
        steps.cubic_to = [](const FT_Vector* by, const FT_Vector* and_, const FT_Vector* to, void* pen) {
            return static_cast<Pen*>(pen)->add('C', {by, and_, to}), 0;
        };
        FT_Outline_Decompose(&_face->glyph->outline, &steps, &pen);
        return pen.path.empty() ? "" : pen.path + "Z";
    }

    FT_Library _library = nullptr;
    FT_Face _face = nullptr;
    hb_font_t* _shaper = nullptr;
};

std::u32string charactersOf(const Value& font)
{
    std::u32string all;
    const std::u16string units = utf16(font["characters"].toText());
    for (char16_t unit : units) {
        if (unit >= 0xD800 && unit < 0xE000)
            throw Error("bitmap fonts hold characters of one unit only");
        if (all.find(unit) == all.npos)
            all += unit;
    }
    if (all.find(U' ') == all.npos)
        all += U' ';
    return all;
}

std::string rounded(double number)
{
    return std::to_string(std::lround(number));
}

std::string attributes(std::initializer_list<std::pair<const char*, std::string>> list)
{
    std::string all;
    for (const auto& [name, value] : list)
        all += std::string(" ") + name + "=\"" + value + "\"";
    return all;
}

void makeFont(Bench& bench, const std::string& source)
{
    const Value font = bench.json(source);
    const double size = font["size"].numberOr(0), spacing = font["spacing"].numberOr(0);
    if (size < 4 || size > 400)
        throw SourceError(source, "the size of a font is 4 to 400 pixels");
    const Letters letters(fileOf(font), size);
    const double ascent = font["ascent"].numberOr(letters.ascent());
    const double lineHeight = font["lineHeight"].numberOr(letters.lineHeight());
    const std::u32string characters = charactersOf(font);
    std::vector<Glyph> glyphs;
    for (char32_t code : characters)
        glyphs.push_back(letters.glyph(code, int(font["margin"].numberOr(0))));

    int x = apart, y = apart, row = 0, width = 1024;
    for (Glyph& glyph : glyphs) {
        if (x + glyph.width + apart > width) {
            x = apart;
            y += row + apart;
            row = 0;
        }
        glyph.x = x;
        glyph.y = y;
        x += glyph.width + apart;
        row = std::max(row, glyph.height);
    }
    const int height = y + row + apart;
    if (height > pageSide)
        throw SourceError(source, "the letters don't fit on one page");

    std::string drawing = "<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\""
        + attributes({{"width", std::to_string(width)}, {"height", std::to_string(height)}}) + ">" + font["defs"].textOr("");
    std::string chars, kernings;
    int pairs = 0;
    for (const Glyph& glyph : glyphs) {
        drawing += "<g transform=\"translate(" + std::to_string(glyph.x - glyph.left) + " " + std::to_string(glyph.y - glyph.top)
            + ")\">";
        for (const Value& layer : font["paint"].items())
            drawing += "<path d=\"" + glyph.outline + "\" " + layer.toText() + "/>";
        drawing += "</g>";
        chars += "<char"
            + attributes({{"id", std::to_string(uint32_t(glyph.code))}, {"x", std::to_string(glyph.x)},
                {"y", std::to_string(glyph.y)}, {"width", std::to_string(glyph.width)}, {"height", std::to_string(glyph.height)},
                {"xoffset", std::to_string(glyph.left)}, {"yoffset", rounded(ascent + glyph.top)},
                {"xadvance", rounded(glyph.advance + spacing)}, {"page", "0"}, {"chnl", "15"}})
            + "/>\n";
        for (const Glyph& next : glyphs) {
            const char32_t pair[] = {glyph.code, next.code};
            const double moved = letters.width({pair, 2}) - glyph.advance - next.advance;
            if (std::lround(moved) == 0)
                continue;
            kernings += "<kerning"
                + attributes({{"first", std::to_string(uint32_t(glyph.code))}, {"second", std::to_string(uint32_t(next.code))},
                    {"amount", rounded(moved)}})
                + "/>\n";
            ++pairs;
        }
    }
    drawing += "</svg>";

    const std::string name = std::filesystem::path(source).stem().string(), made = "app/assets/images2/Fonts/" + name;
    bench.write(made + ".webp", display::writeWebp(drawText(bench, drawing, 1), 100));
    bench.write(made + ".fnt",
        "<?xml version=\"1.0\"?>\n<font>\n<info" + attributes({{"face", name}, {"size", rounded(size)}}) + "/>\n<common"
            + attributes({{"lineHeight", rounded(lineHeight)}, {"base", rounded(ascent)}, {"scaleW", std::to_string(width)},
                {"scaleH", std::to_string(height)}, {"pages", "1"}})
            + "/>\n<pages><page id=\"0\" file=\"" + name + ".webp\"/></pages>\n<chars count=\"" + std::to_string(glyphs.size())
            + "\">\n" + chars + "</chars>\n<kernings count=\"" + std::to_string(pairs) + "\">\n" + kernings
            + "</kernings>\n</font>\n");
}

// Copies free fonts for the font families that texts ask for.
void copyFaces(Bench& bench)
{
    const Value faces = bench.json(std::string(facesFile));
    Value made = Value::list();
    std::set<std::string> copied;
    for (const Value& face : faces.items()) {
        const display::FontFile file = fileOf(face);
        const std::string name = std::filesystem::path(file.path).filename().string();
        if (copied.insert(name).second)
            bench.write("app/fonts/" + name, readFile(file.path));
        made.add(Value::map(
            {{"family", face["as"]}, {"bold", face["bold"].truth()}, {"italic", face["italic"].truth()}, {"file", name}}));
    }
    bench.write("app/fonts/faces.json", json::write(made));
}

std::vector<Task> tasks(const Files& files)
{
    std::vector<Task> all;
    for (const std::string& source : files.list("fonts", ".json")) {
        std::vector<std::string> sources = {source};
        if (source == facesFile) {
            all.push_back({source, std::move(sources), copyFaces});
            continue;
        }
        const std::vector<std::string> shared = sharedArt(files);
        sources.insert(sources.end(), shared.begin(), shared.end());
        all.push_back({source, std::move(sources), [source](Bench& bench) { makeFont(bench, source); }});
    }
    return all;
}

}

const Step fonts{"fonts", __FILE__, tasks};

}
