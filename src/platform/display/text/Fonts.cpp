/*
 * Chooses a face for a style, and another one for characters which that face lacks. face() looks
 * through the program's families and aliases, then "_sans", then the system's fonts. faceFor()
 * prefers "_sans" if the style allows embedded fonts, then system fonts that helped before, and
 * only then searches for a new one. Opened faces stay in the Library until it ends, so its tables
 * can hold plain pointers and callers can keep references. Adding a face or an alias raises the
 * version.
 */
#include "display/text/Fonts.h"
#include "base/Error.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "display/text/GlyphPages.h"
#include "display/text/SystemFonts.h"
#include "display/text/TextPictures.h"
#include "wiring/Injector.h"
#include <ft2build.h>
#include FT_FREETYPE_H

namespace display {

namespace {

constexpr std::string_view fallbackFamily = "_sans";
// The font for "_sans" until the program adds its own.
constexpr const char* systemSans = "DejaVu Sans Condensed";

size_t slotOf(bool bold, bool italic)
{
    // Regular is 0, italic 1, bold 2, bold italic 3. All arrays of four in the Library and in
    // Family use this order.
    return size_t(bold) * 2 + italic;
}

}

// A slot with a file holds a face that was added. One with a face but no file remembers what
// face() chose or imitated for it, and one with neither hasn't been asked for since the last
// change.
struct Fonts::Family {
    struct Slot {
        std::string file;
        const Face* face = nullptr; // its own face, or an imitation that is created when needed
    };
    std::array<Slot, 4> slots;
};

struct Fonts::Library {
    Library()
    {
        if (FT_Init_FreeType(&freetype))
            throw std::runtime_error("FreeType does not start");
    }
    ~Library()
    {
        // Members would be destroyed only after this body, when FreeType has already freed its
        // faces; each Face would then release its own a second time.
        faces.clear();
        FT_Done_FreeType(freetype);
    }

    const Face& open(const std::string& file, int index, Imitation imitation)
    {
        // The vector moves only the pointers when it grows, so references to the faces stay valid.
        // If the file can't be opened, nothing is added.
        return *faces.emplace_back(std::make_unique<Face>(*freetype, file, index, imitation));
    }

    // Null if the font can't be read: callers then use the next best one.
    const Face* tryOpen(const std::optional<FontFile>& font)
    {
        if (!font)
            return nullptr;
        // The same file with another imitation or index is another face. Index 0 of "a.ttf" in
        // imitated bold gets the key "a.ttf20".
        std::string key
            = font->path + char('0' + font->imitation.bold * 2 + font->imitation.italic) + std::to_string(font->index);
        // The null is entered before opening, so a broken file is tried and reported only once.
        auto [place, isNew] = opened.try_emplace(std::move(key), nullptr);
        if (isNew) {
            try {
                place->second = &open(font->path, font->index, font->imitation);
            } catch (const DataError& error) {
                log(Level::WARNING, "Font left out, " + error.message() + ": " + font->path);
            }
        }
        return place->second;
    }

    FT_Library freetype = nullptr;
    std::vector<std::unique_ptr<Face>> faces;
    std::map<std::string, const Face*> opened; // system fonts by file
    std::map<std::string, Family, std::less<>> families;
    std::map<std::string, std::string, std::less<>> aliases;
    std::map<std::string, std::array<const Face*, 4>, std::less<>> systemFamilies;
    std::array<std::vector<const Face*>, 4> helpers; // system fonts that had a missing character
    // Null if the search found no font, so that it isn't repeated.
    std::array<std::unordered_map<char32_t, const Face*>, 4> helperOf;
};

Fonts& Fonts::current()
{
    Injector& injector = KernelParts::current().injector;
    if (!injector.has<Fonts>())
        injector.singleton<Fonts>();
    return injector.get<Fonts>();
}

Fonts::Fonts()
    : _library(std::make_unique<Library>())
{
}

Fonts::~Fonts() = default;

GlyphPages& Fonts::pages()
{
    if (!_pages)
        _pages = make<GlyphPages>();
    return *_pages;
}

TextPictures& Fonts::pictures()
{
    if (!_pictures)
        _pictures = make<TextPictures>();
    return *_pictures;
}

void Fonts::addFace(std::string_view family, bool bold, bool italic, const std::string& file)
{
    // Opened before anything is changed: after a DataError the family and the version are as
    // before. A face that is replaced stays open for those who still refer to it.
    const Face& face = _library->open(file, 0, {});
    Family& added = _library->families[std::string(family)];
    added.slots[slotOf(bold, italic)] = {file, &face};
    for (Family::Slot& slot : added.slots)
        if (slot.file.empty())
            slot.face = nullptr; // imitations must be made from the new face
    ++_version;
}

void Fonts::alias(std::string_view family, std::string_view other)
{
    _library->aliases[std::string(family)] = other;
    ++_version;
}

Fonts::Family* Fonts::find(std::string_view family) const
{
    // A chain of n aliases needs n + 1 lookups, hence `<=`. A family that was added wins over an
    // alias of the same name.
    for (size_t step = 0; step <= _library->aliases.size(); ++step) { // ends if aliases refer to each other in a circle
        if (auto found = _library->families.find(family); found != _library->families.end())
            return &found->second;
        auto alias = _library->aliases.find(family);
        if (alias == _library->aliases.end())
            return nullptr;
        family = alias->second;
    }
    return nullptr;
}

const Face& Fonts::face(const FontStyle& style)
{
    if (!style.embedded)
        return systemFace(style.family, style.bold, style.italic);
    Family* family = find(style.family);
    if (!family)
        family = find(fallbackFamily);
    if (!family)
        return systemFace(systemSans, style.bold, style.italic);

    Family::Slot& slot = family->slots[slotOf(style.bold, style.italic)];
    if (!slot.face) {
        // Find the closest face. One that must be made bold or italic is better than one that has this without need.
        const Family::Slot* best = nullptr;
        int leastWrong = 0;
        Imitation missing;
        for (bool bold : {false, true})
            for (bool italic : {false, true}) {
                const Family::Slot& other = family->slots[slotOf(bold, italic)];
                // An unwanted bold costs 8, an unwanted italic 4, a missing bold 2, a missing
                // italic 1, so no two faces tie. For bold italic, a bold file costs 1, an italic
                // one 2 and a regular one 3: the bold one is slanted.
                int wrong = (bold != style.bold) * (bold ? 8 : 2) + (italic != style.italic) * (italic ? 4 : 1);
                // Slots without a file are passed over, so nothing is imitated from an imitation.
                // addFace() creates a family only together with a file, so `best` is set in the
                // end.
                if (other.file.empty() || (best && wrong >= leastWrong))
                    continue;
                best = &other;
                leastWrong = wrong;
                missing = {.bold = style.bold && !bold, .italic = style.italic && !italic};
            }
        // If only a bold file exists and regular is wanted, there is nothing to imitate and the
        // bold face is shared.
        slot.face = missing == Imitation{} ? best->face : &_library->open(best->file, 0, missing);
    }
    return *slot.face;
}

const Face& Fonts::systemFace(std::string_view family, bool bold, bool italic)
{
    auto found = _library->systemFamilies.find(family);
    if (found == _library->systemFamilies.end())
        found = _library->systemFamilies.try_emplace(std::string(family)).first;
    // A reference into the table, so the assignments below also fill it, even with a substitute.
    const Face*& face = found->second[slotOf(bold, italic)];
    if (face)
        return *face;
    const SystemFonts& system = SystemFonts::installed();
    // "_sans", "_serif" and "_typewriter" stand for the system's plain fonts.
    std::string name = family == "_sans" ? "sans-serif"
        : family == "_serif"             ? "serif"
        : family == "_typewriter"        ? "monospace"
                                         : found->first;
    face = _library->tryOpen(system.like(name, bold, italic));
    // The last resort is a font chosen by the letter A instead of by name.
    if (!face)
        face = _library->tryOpen(system.with('A', bold, italic));
    if (!face)
        throw std::runtime_error("no font at all: neither added nor installed");
    return *face;
}

const Face& Fonts::faceFor(char32_t character, const Face& wanted, const FontStyle& style)
{
    size_t slot = slotOf(style.bold, style.italic);
    if (style.embedded) {
        // `embedded` stays true here, so a "_sans" of the program comes before the system's.
        const Face& sans = face({std::string(fallbackFamily), style.bold, style.italic});
        if (sans.has(character))
            return sans;
    }
    // This table holds system fonts only. It needn't be emptied when the program adds a "_sans",
    // because that one is asked above on each call.
    auto [place, isNew] = _library->helperOf[slot].try_emplace(character, nullptr);
    if (isNew) {
        auto& helpers = _library->helpers[slot];
        // Fonts that helped with other characters come first. This saves a search and keeps the
        // number of open fonts small.
        auto known = std::find_if(helpers.begin(), helpers.end(), [&](const Face* face) { return face->has(character); });
        if (known != helpers.end())
            place->second = *known;
        else if (const Face* found = _library->tryOpen(SystemFonts::installed().with(character, style.bold, style.italic))) {
            // The search can return a font without the character. The entry then stays null, and
            // later calls get `wanted` at once.
            if (found->has(character))
                helpers.push_back(place->second = found);
        }
    }
    return place->second ? *place->second : wanted;
}

}
