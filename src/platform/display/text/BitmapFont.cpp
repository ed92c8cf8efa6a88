#include "display/text/BitmapFont.h"
#include "base/Error.h"
#include "base/Numbers.h"
#include "data/Xml.h"
#include "display/Texture.h"

namespace display {

namespace {

constexpr size_t mostGlyphs = 65536;

// Localised numbers contain special blanks, apostrophes and minus signs that few fonts have. These characters replace them.
constexpr std::pair<char32_t, char32_t> lookAlikes[] = {{0xA0, ' '}, {0x2009, ' '}, {0x202F, ' '}, {0x2019, '\''}, {0x2212, '-'}};

const xml::Element& part(const xml::Element& parent, std::string_view name)
{
    if (const xml::Element* found = parent.child(name))
        return *found;
    throw DataError("bitmap font without \"" + std::string(name) + "\"");
}

double number(const xml::Element& element, std::string_view attribute)
{
    double value = element.number(attribute, unset);
    if (!std::isfinite(value))
        throw DataError("bitmap font: no number for " + element.name() + "." + std::string(attribute));
    return value;
}

}

double BitmapGlyph::kerning(char32_t previous) const
{
    auto found = std::lower_bound(_kernings.begin(), _kernings.end(), previous,
        [](const auto& kerning, char32_t character) { return kerning.first < character; });
    return found != _kernings.end() && found->first == previous ? found->second : 0;
}

Ref<Image> BitmapGlyph::makeImage() const
{
    return make<Image>(texture);
}

BitmapFont::BitmapFont(Ref<Texture> texture, std::string_view description)
{
    xml::Element font = xml::read(description);
    const xml::Element& common = part(font, "common");
    if (common.number("pages", 1) > 1)
        throw DataError("bitmap font with more than one page");

    // The texture may be smaller than the picture to which the description refers.
    double across = texture->pixelWidth() / common.number("scaleW", texture->pixelWidth());
    double down = texture->pixelHeight() / common.number("scaleH", texture->pixelHeight());
    if (!(across > 0 && down > 0 && std::isfinite(across) && std::isfinite(down)))
        throw DataError("bitmap font for a picture of no size");
    double pointsAcross = across / texture->scale(), pointsDown = down / texture->scale();

    _size = std::abs(number(part(font, "info"), "size")); // negative if it measures the letters without line spacing
    _lineHeight = number(common, "lineHeight") * pointsDown;
    _baseline = number(common, "base") * pointsDown;

    const xml::Element& characters = part(font, "chars");
    if (characters.children().size() > mostGlyphs)
        throw DataError("bitmap font with too many characters");
    for (const xml::Element& character : characters.children()) {
        double code = number(character, "id");
        if (code < 0 || code > 0x10FFFF)
            continue; // the tool's sign for missing characters
        BitmapGlyph& glyph = _glyphs[char32_t(code)];
        glyph.xAdvance = number(character, "xadvance") * pointsAcross;
        glyph.xOffset = number(character, "xoffset") * pointsAcross;
        glyph.yOffset = number(character, "yoffset") * pointsDown;
        Rect region{number(character, "x") * across, number(character, "y") * down, number(character, "width") * across,
            number(character, "height") * down};
        if (region.isEmpty())
            continue;
        if (region.x < 0 || region.y < 0 || region.right() > texture->pixelWidth() + 0.5
            || region.bottom() > texture->pixelHeight() + 0.5)
            throw DataError("bitmap font: character " + std::to_string(uint32_t(code)) + " lies outside of the picture");
        glyph.texture = texture->part(region);
    }

    const xml::Element* kernings = font.child("kernings");
    if (!kernings)
        return;
    for (const xml::Element& kerning : kernings->children()) {
        auto glyph = _glyphs.find(toUint32(number(kerning, "second")));
        if (glyph != _glyphs.end())
            glyph->second._kernings.emplace_back(toUint32(number(kerning, "first")), number(kerning, "amount") * pointsAcross);
    }
    for (auto& [code, glyph] : _glyphs)
        std::stable_sort(glyph._kernings.begin(), glyph._kernings.end(),
            [](const auto& one, const auto& other) { return one.first < other.first; });
}

const BitmapGlyph* BitmapFont::glyph(char32_t character) const
{
    auto found = _glyphs.find(character);
    if (found != _glyphs.end())
        return &found->second;
    auto alike = std::ranges::find(lookAlikes, character, &std::pair<char32_t, char32_t>::first);
    return alike == std::end(lookAlikes) ? nullptr : glyph(alike->second);
}

}
