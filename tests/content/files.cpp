#include "Task.h"
#include "content/Book.h"
#include "display/ImageFiles.h"
#include "support/game/TestGame.h"
#include <filesystem>

namespace fs = std::filesystem;

// Writes all atlases and bitmap fonts to build/screens, on a suitable background.
TEST(Content, AllPicturesAreInTheBook)
{
    for (const std::string folder : {"images2", "images2/Fonts"}) {
        for (const auto& file : fs::directory_iterator(packedContent() + "/app/assets/" + folder)) {
            if (file.path().extension() != ".webp")
                continue;
            const display::Bitmap page = display::readImage(pack::readFile(file.path().string()));
            display::Bitmap sheet(page.width(), page.height());
            sheet.fill(behindPages);
            sheet.draw(page, {});
            savePicture("pictures " + file.path().stem().string(), sheet);
        }
    }
}

// Collects the sound lists of a layout and of all layouts that it extends.
static void addSounds(const std::string& layout, std::vector<Value>& lists)
{
    const Value file = readJson("content/layouts/" + layout);
    lists.push_back(file["sound"]);
    if (file["extends"].isPlain())
        addSounds(file["extends"].toText(), lists);
    for (const Value& base : file["extends"].items())
        addSounds(base.toText(), lists);
}

TEST(Content, EverySoundThatIsListedIsThere)
{
    // "{theme}" is the machine's own folder in layouts of machines, and any existing folder in others.
    const auto expectAll = [](const Value& list, const std::string& machine) {
        for (const char* kind : {"soundList", "musicList"}) {
            for (const auto& [id, sound] : list[kind].entries()) {
                const std::string url = sound["url"].toText();
                const size_t theme = url.find("{theme}");
                std::vector<std::string> places = {url};
                if (theme != url.npos) {
                    places.clear();
                    if (!machine.empty())
                        places.push_back(std::string(url).replace(theme, 7, machine));
                    else {
                        for (const auto& folder : fs::directory_iterator("content/" + url.substr(0, theme)))
                            places.push_back(std::string(url).replace(theme, 7, folder.path().filename().string()));
                    }
                }
                for (const std::string& place : places)
                    EXPECT_TRUE(
                        fs::exists(packedContent() + "/app/assets/" + place) || fs::exists(packedContent() + "/served/" + place))
                        << std::string_view(id) << ": " << place;
            }
        }
    };
    expectAll(readJson(packedContent() + "/app/assets/soundData/soundList.json"), "");
    for (const auto& file : fs::recursive_directory_iterator("content/layouts")) {
        const std::string layout = fs::relative(file.path(), "content/layouts").string();
        const std::string folder = file.path().parent_path().filename().string();
        const bool isMachine = fs::exists("content/sounds/SlotThemes/" + folder);
        if (file.path().extension() != ".json" || (layout.starts_with("slots/") && !isMachine))
            continue; // shared layouts are checked with each machine
        std::vector<Value> lists;
        addSounds(layout, lists);
        for (const Value& list : lists)
            expectAll(list, isMachine ? folder : "");
    }
}

TEST(Content, HelpLeadsToPagesThatAreThere)
{
    std::set<std::string> pages;
    const Value layout = readJson("content/layouts/helpPageLayout.json");
    for (const Value& child : layout["controls"][0]["children"].items()) {
        if (child["group"].textOr("") == "page")
            pages.insert(child["visible"].toText());
    }
    const Value settings = readJson("content/specs/HelpMenuSettings.json");
    for (const Value& entry : settings.items()[0]["helpEntries"].items())
        EXPECT_TRUE(pages.contains("@(page == " + entry["page"].toText() + ")")) << entry["label"].toText();
}
