#pragma once
#include "base/Object.h"
#include <memory>
#include <string>
#include <string_view>

namespace display {

class Face;
class GlyphPages;
class TextPictures;

// Which face a text asks for.
struct FontStyle {
    std::string family = "_sans";
    bool bold = false, italic = false;
    bool embedded = true; // false: the system's fonts only
    bool operator==(const FontStyle&) const = default;
};

// The fonts of the program. Texts ask for a family by name; one that nobody added is drawn as "_sans". What a face lacks comes
// from "_sans", then from the system's fonts, and a missing bold or italic face is imitated.
class Fonts : public Object {
public:
    static Fonts& current();

    void addFace(std::string_view family, bool bold, bool italic, const std::string& file); // DataError when it is no font
    void alias(std::string_view family, std::string_view other); // a second name; `other` may be added later
    bool has(std::string_view family) const { return find(family); }
    // Changes whenever a text may look different from now on.
    uint32_t version() const { return _version; }

    // Faces stay as long as the fonts do.
    const Face& face(const FontStyle&);
    // The face that draws a character which the wanted one lacks; the wanted one when no font has it.
    const Face& faceFor(char32_t, const Face& wanted, const FontStyle&);

    // What was drawn with them.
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
