#include "support/Fonts.h"
#include "display/text/SystemFonts.h"
#include <filesystem>

void addTestFonts(display::Fonts& fonts)
{
    // The bold face of EB Garamond has figures of different heights, so the regular one is emboldened.
    struct Face {
        const char *family, *installed;
        bool bold;
        const char* file;
    };
    static constexpr Face faces[] = {
        {"MyriadProCondensed", "Roboto Condensed", false, "RobotoCondensed-Regular.ttf"},
        {"MyriadProCondensed", "Roboto Condensed", true, "RobotoCondensed-Bold.ttf"},
        {"MyriadPro", "Roboto", false, "Roboto-Regular.ttf"},
        {"MyriadPro", "Roboto", true, "Roboto-Bold.ttf"},
        {"MinionPro", "EB Garamond 12", false, "EBGaramond12-Regular.otf"},
        {"_sans", "DejaVu Sans Condensed", false, "DejaVuSansCondensed.ttf"},
        {"_sans", "DejaVu Sans Condensed", true, "DejaVuSansCondensed-Bold.ttf"},
    };
    const char* folder = std::getenv("CASINO_FONTS");
    for (const Face& face : faces) {
        std::string file;
        if (folder)
            file = std::filesystem::path(folder) / face.file;
        else if (auto found = display::SystemFonts::installed().named(face.installed, face.bold, false))
            file = found->path;
        if (file.empty())
            throw std::runtime_error(std::string("not installed: the font ") + face.installed);
        fonts.addFace(face.family, face.bold, false, file);
    }
    fonts.alias("Neuton", "MinionPro");
    fonts.alias("_serif", "MinionPro");
}
