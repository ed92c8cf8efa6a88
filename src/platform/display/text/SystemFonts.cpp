#include "display/text/SystemFonts.h"
#include <fontconfig/fontconfig.h>
#include <unicode/uchar.h>

namespace display {

struct SystemFonts::Query {
    std::string family;
    bool bold = false, italic = false;
    char32_t character = 0;
    bool isExact = false; // only a font of this very name
};

const SystemFonts& SystemFonts::installed()
{
    static const SystemFonts fonts;
    return fonts;
}

SystemFonts::SystemFonts()
    : _config(FcInitLoadConfigAndFonts())
    , _fonts(FcFontSetCreate())
    , _characters(FcCharSetCreate())
{
    // Without a configuration there are no fonts, and texts go on with those that the program brings.
    const FcFontSet* installed = _config ? FcConfigGetFonts(_config, FcSetSystem) : nullptr;
    for (int place = 0; installed && place < installed->nfont; ++place) {
        FcPattern* font = installed->fonts[place];
        FcChar8* format = nullptr;
        FcPatternGetString(font, FC_FONTFORMAT, 0, &format);
        std::string_view name = format ? reinterpret_cast<const char*>(format) : "";
        FcBool isVariable = FcFalse; // such a font is listed a second time with each of its faces
        FcPatternGetBool(font, FC_VARIABLE, 0, &isVariable);
        if (isVariable || (name != "TrueType" && name != "CFF"))
            continue;
        FcPatternReference(font);
        FcFontSetAdd(_fonts, font);
        FcCharSet* characters = nullptr;
        if (FcPatternGetCharSet(font, FC_CHARSET, 0, &characters) == FcResultMatch)
            FcCharSetMerge(_characters, characters, nullptr);
    }
}

SystemFonts::~SystemFonts()
{
    FcCharSetDestroy(_characters);
    FcFontSetDestroy(_fonts);
    if (_config)
        FcConfigDestroy(_config);
}

std::optional<FontFile> SystemFonts::like(const std::string& family, bool bold, bool italic) const
{
    return match({.family = family, .bold = bold, .italic = italic});
}

std::optional<FontFile> SystemFonts::named(const std::string& family, bool bold, bool italic) const
{
    return match({.family = family, .bold = bold, .italic = italic, .isExact = true});
}

std::optional<FontFile> SystemFonts::with(char32_t character, bool bold, bool italic) const
{
    if (!FcCharSetHasChar(_characters, character)) // the search takes time, and players may write anything
        return std::nullopt;
    return match({.family = "sans-serif", .bold = bold, .italic = italic, .character = character});
}

std::optional<FontFile> SystemFonts::match(const Query& query) const
{
    if (!_config)
        return std::nullopt;
    using Pattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;
    Pattern wanted(FcPatternCreate(), &FcPatternDestroy);
    auto family = reinterpret_cast<const FcChar8*>(query.family.c_str());
    FcPatternAddString(wanted.get(), FC_FAMILY, family);
    FcPatternAddInteger(wanted.get(), FC_WEIGHT, query.bold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
    FcPatternAddInteger(wanted.get(), FC_SLANT, query.italic ? FC_SLANT_ITALIC : FC_SLANT_ROMAN);
    if (query.character) {
        FcCharSet* characters = FcCharSetCreate();
        FcCharSetAddChar(characters, query.character);
        FcPatternAddCharSet(wanted.get(), FC_CHARSET, characters);
        FcCharSetDestroy(characters);
        if (u_hasBinaryProperty(UChar32(query.character), UCHAR_EMOJI_PRESENTATION))
            FcPatternAddBool(wanted.get(), FC_COLOR, FcTrue);
    }
    if (!query.isExact && query.family.ends_with("Condensed")) // its stand-in has to fit into the same places
        FcPatternAddInteger(wanted.get(), FC_WIDTH, FC_WIDTH_CONDENSED);
    if (!query.isExact)
        FcConfigSubstitute(_config, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());

    FcResult result;
    FcFontSet* sets[] = {_fonts};
    Pattern found(FcFontSetMatch(_config, sets, 1, wanted.get(), &result), &FcPatternDestroy);
    FcChar8* file = nullptr;
    if (!found || FcPatternGetString(found.get(), FC_FILE, 0, &file) != FcResultMatch)
        return std::nullopt;

    if (query.character) {
        FcCharSet* characters = nullptr;
        if (FcPatternGetCharSet(found.get(), FC_CHARSET, 0, &characters) != FcResultMatch
            || !FcCharSetHasChar(characters, query.character))
            return std::nullopt;
    }
    if (query.isExact) {
        bool isNamed = false;
        FcChar8* name = nullptr;
        for (int place = 0; !isNamed && FcPatternGetString(found.get(), FC_FAMILY, place, &name) == FcResultMatch; ++place)
            isNamed = FcStrCmpIgnoreCase(name, family) == 0;
        if (!isNamed)
            return std::nullopt;
    }

    int index = 0, weight = FC_WEIGHT_REGULAR, slant = FC_SLANT_ROMAN;
    FcPatternGetInteger(found.get(), FC_INDEX, 0, &index);
    FcPatternGetInteger(found.get(), FC_WEIGHT, 0, &weight);
    FcPatternGetInteger(found.get(), FC_SLANT, 0, &slant);
    return FontFile{reinterpret_cast<const char*>(file), index,
        {.bold = query.bold && weight < FC_WEIGHT_DEMIBOLD, .italic = query.italic && slant == FC_SLANT_ROMAN}};
}

}
