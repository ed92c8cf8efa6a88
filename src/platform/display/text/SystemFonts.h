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
    Imitation imitation; // what the face lacks of what was asked for
};

// The fonts that are installed on this machine.
class SystemFonts {
public:
    static const SystemFonts& installed(); // looked up once, when first asked for
    ~SystemFonts();
    SystemFonts(const SystemFonts&) = delete;

    // The font closest to a family; a name that is not installed gives a similar one.
    std::optional<FontFile> like(const std::string& family, bool bold, bool italic) const;
    // One of exactly this name.
    std::optional<FontFile> named(const std::string& family, bool bold, bool italic) const;
    // One that has this character.
    std::optional<FontFile> with(char32_t, bool bold, bool italic) const;

private:
    struct Query;
    SystemFonts();
    std::optional<FontFile> match(const Query&) const;

    _FcConfig* const _config;
    _FcFontSet* const _fonts;
    _FcCharSet* const _characters; // that any of them has
};

}
