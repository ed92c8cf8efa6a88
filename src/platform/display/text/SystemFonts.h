#pragma once
#include "display/text/Face.h"
#include <optional>
#include <string>

struct _FcCharSet;
struct _FcConfig;
struct _FcFontSet;

namespace display {

struct FontFile {
    std::string path;
    int index = 0; // a file may hold several faces
    Imitation imitation; // which of bold and italic the face lacks
};

// The fonts that are installed on this machine.
class SystemFonts {
public:
    static const SystemFonts& installed(); // searched once, at the first call
    ~SystemFonts();
    SystemFonts(const SystemFonts&) = delete;

    // The font closest to a family. If that isn't installed, a similar one.
    std::optional<FontFile> like(const std::string& family, bool bold, bool italic) const;
    // A font with exactly this name.
    std::optional<FontFile> named(const std::string& family, bool bold, bool italic) const;
    // A font that has this character.
    std::optional<FontFile> with(char32_t, bool bold, bool italic) const;

private:
    struct Query;
    SystemFonts();
    std::optional<FontFile> match(const Query&) const;

    _FcConfig* const _config;
    _FcFontSet* const _fonts;
    _FcCharSet* const _characters; // all characters that any of the fonts has
};

}
