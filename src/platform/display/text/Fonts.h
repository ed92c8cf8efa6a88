#pragma once
#include "base/Object.h"
#include <memory>
#include <string>
#include <string_view>

namespace display {

class Face;
class GlyphPages;
class TextPictures;

// The face that a text asks for.
struct FontStyle {
    std::string family = "_sans";
    bool bold = false, italic = false;
    bool embedded = true; // false: the system's fonts only
    bool operator==(const FontStyle&) const = default;
};

// The fonts of the program. Texts ask for a family by name; an unknown one is drawn as "_sans". Missing characters come from
// "_sans", then from the system's fonts. Missing bold and italic faces are imitated.
class Fonts : public Object {
public:
    static Fonts& current();

    void addFace(std::string_view family, bool bold, bool italic, const std::string& file); // DataError if the file isn't a font
    void alias(std::string_view family, std::string_view other); // another name for `other`, which may be added later
    bool has(std::string_view family) const { return find(family); }
    // Changes whenever texts may look different.
    uint32_t version() const { return _version; }

    // The returned faces exist as long as this object.
    const Face& face(const FontStyle&);
    // The face for a character that `wanted` lacks. If no font has the character, it is `wanted` itself.
    const Face& faceFor(char32_t, const Face& wanted, const FontStyle&);

    // Caches of what was drawn with the fonts.
    GlyphPages& pages();
    TextPictures& pictures();

    Fonts();

protected:
    ~Fonts() override;

private:
    struct Family;
    struct Library;

    Family* find(std::string_view family) const;
    const Face& systemFace(std::string_view family, bool bold, bool italic);

    std::unique_ptr<Library> _library;
    Ref<GlyphPages> _pages;
    Ref<TextPictures> _pictures;
    uint32_t _version = 1;
};

}
