#include "Task.h"
#include "content/Book.h"
#include "display/ImageFiles.h"
#include "support/game/TestGame.h"
#include <filesystem>

namespace fs = std::filesystem;

// The pages of pictures and letters, on the ground that most of them lie on.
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

TEST(Content, EverySoundThatIsListedIsThere)
{
    std::vector<Value> lists = {readJson(packedContent() + "/app/assets/soundData/soundList.json")};
    for (const auto& file : fs::recursive_directory_iterator("content/layouts")) {
        if (file.path().extension() == ".json")
            lists.push_back(readJson(file.path().string())["sound"]);
    }
    const auto foldersIn = [](const std::string& place) {
        std::vector<std::string> names;
        for (const auto& folder : fs::directory_iterator("content/" + place))
            names.push_back(folder.path().filename().string());
        return names;
    };
    for (const Value& list : lists) {
        for (const char* kind : {"soundList", "musicList"}) {
            for (const auto& [id, sound] : list[kind].entries()) {
                const std::string url = sound["url"].toText();
                const size_t theme = url.find("{theme}"); // every machine and hall has its own
                for (const std::string& name :
                    theme == url.npos ? std::vector<std::string>{""} : foldersIn(url.substr(0, theme))) {
                    const std::string place = theme == url.npos ? url : std::string(url).replace(theme, 7, name);
                    EXPECT_TRUE(
                        fs::exists(packedContent() + "/app/assets/" + place) || fs::exists(packedContent() + "/served/" + place))
                        << std::string_view(id) << ": " << place;
                }
            }
        }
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
