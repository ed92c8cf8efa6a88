#include "Drawing.h"
#include "Steps.h"
#include "base/Text.h"
#include "data/Json.h"
#include "display/ImageFiles.h"
#include <cmath>

// Draws sheets: SVG files with many pictures. Each invisible <rect data-frame="Name"> marks a picture to cut out.
namespace pack {

namespace {

std::string withoutEnding(std::string_view path)
{
    return std::string(path.substr(0, path.rfind('.')));
}

// Converts "2,2,4,4" from points of the frame to pixels.
std::string gridInPixels(const std::string& source, const std::string& name, std::string_view grid, double zoom)
{
    std::string pixels;
    int count = 0;
    for (size_t at = 0; at <= grid.size(); ++count) {
        const size_t end = std::min(grid.find(',', at), grid.size());
        const std::string part(grid.substr(at, end - at));
        size_t used = 0;
        double number = -1;
        try {
            number = std::stod(part, &used);
        } catch (const std::exception&) {
        }
        if (used != part.size() || number < 0)
            throw SourceError(source, "the centre of \"" + name + "\" is four numbers, not \"" + std::string(grid) + "\"");
        pixels += (count ? "," : "") + std::to_string(int(std::lround(number * zoom)));
        at = end + 1;
    }
    if (count != 4)
        throw SourceError(source, "the centre of \"" + name + "\" is four numbers, not \"" + std::string(grid) + "\"");
    return pixels;
}

void findFrames(const std::string& source, const xml::Element& element, double zoom, Value& frames)
{
    for (const xml::Element& child : element.children()) {
        const std::string name(child.attribute("data-frame"));
        if (name.empty()) {
            findFrames(source, child, zoom, frames);
            continue;
        }
        Value frame = Value::map({{"name", name}});
        for (const char* side : {"x", "y", "width", "height"}) {
            const double pixels = child.number(side) * zoom;
            if (pixels < 0 || pixels != std::floor(pixels))
                throw SourceError(source, "the frame \"" + name + "\" lies between the pixels");
            frame.set(side, int(pixels));
        }
        if (frame["width"].toNumber() < 1 || frame["height"].toNumber() < 1)
            throw SourceError(source, "the frame \"" + name + "\" is empty");
        if (const auto centre = child.attribute("data-centre"); !centre.empty())
            frame.set("scale9", gridInPixels(source, name, centre, zoom));
        if (const auto guide = child.attribute("data-guide"); !guide.empty())
            frame.set("color", std::string(guide));
        frames.add(std::move(frame));
    }
}

void drawSheet(Bench& bench, const std::string& source, double zoom)
{
    Value frames = Value::list();
    try {
        findFrames(source, xml::read(bench.read(source).text()), zoom, frames);
    } catch (const DataError& error) {
        throw SourceError(source, error.what());
    }
    if (frames.size() == 0)
        throw SourceError(source, "a sheet without a frame");
    const display::Bitmap sheet = draw(bench, source, zoom);
    for (const Value& frame : frames.items()) {
        if (frame["x"].toNumber() + frame["width"].toNumber() > sheet.width()
            || frame["y"].toNumber() + frame["height"].toNumber() > sheet.height())
            throw SourceError(source, "the frame \"" + frame["name"].toText() + "\" reaches beyond the sheet");
    }
    bench.write("parts/" + withoutEnding(source) + ".png", display::writePng(sheet));
    bench.write("parts/" + withoutEnding(source) + ".json", json::write(frames));
}

// Draws a single picture, such as a backdrop. Its layout sets its size.
void drawPicture(Bench& bench, const std::string& source)
{
    const xml::Element root = xml::read(bench.read(source).text());
    const double longest = std::max(root.number("width"), root.number("height"));
    if (longest <= 0)
        throw SourceError(source, "a picture has a width and a height");
    const std::string path = withoutEnding(source.substr(std::string_view("art/pictures/").size()));
    // From the server, so that they can change without a new version of the game.
    const bool isServed = path.find("SlotThemes/") != path.npos || path.find("MOTD/") != path.npos;
    const display::Bitmap picture = draw(bench, source, std::min(artScale, pageSide / longest));
    bench.write((isServed ? "served/" : "app/assets/") + path + ".webp", display::writeWebp(picture, 92));
}

std::vector<Task> tasks(const Files& files)
{
    std::vector<Task> all;
    for (const std::string& source : files.list("art", ".svg")) {
        const std::vector<std::string> shared = sharedArt(files);
        if (std::ranges::find(shared, source) != shared.end())
            continue;
        std::vector<std::string> sources = {source};
        sources.insert(sources.end(), shared.begin(), shared.end());
        if (source.starts_with("art/pictures/"))
            all.push_back({source, std::move(sources), [source](Bench& bench) { drawPicture(bench, source); }});
        else
            all.push_back({source, std::move(sources),
                [source](Bench& bench) { drawSheet(bench, source, source.starts_with("art/theme/") ? 1 : artScale); }});
    }
    return all;
}

}

const Step sheets{"sheets", __FILE__, tasks};

}
