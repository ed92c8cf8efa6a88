#include "Drawing.h"
#include "Steps.h"
#include "data/Json.h"
#include "display/ImageFiles.h"
#include <algorithm>
#include <numeric>
#include <set>

// Packs the sheets of each folder of art/ into one atlas. Pictures of "Common.icons.svg" are named "Common/...".
namespace pack {

namespace {

constexpr std::string_view drawn = "parts/art/";
constexpr int apart = 2; // pixels between two pictures, filled with their edges against bleeding

struct Frame {
    std::string name;
    const display::Bitmap* sheet = nullptr;
    int left = 0, top = 0, width = 0, height = 0; // on the sheet
    int x = 0, y = 0; // on the page
    Value entry;
};

// Places the pictures in rows, the highest first. Returns the height needed.
int arrange(std::vector<Frame*>& frames, int width)
{
    int x = apart, y = apart, row = 0;
    for (Frame* frame : frames) {
        if (x + frame->width + apart > width) {
            x = apart;
            y += row + apart;
            row = 0;
        }
        frame->x = x;
        frame->y = y;
        x += frame->width + apart;
        row = std::max(row, frame->height);
    }
    return y + row + apart;
}

display::Bitmap page(const std::string& name, std::vector<Frame>& frames)
{
    std::vector<Frame*> order;
    int widest = 0;
    for (Frame& frame : frames) {
        order.push_back(&frame);
        widest = std::max(widest, frame.width + 2 * apart);
    }
    std::ranges::stable_sort(order, std::greater(), [](const Frame* frame) { return std::pair(frame->height, frame->width); });
    int bestWidth = 0, bestHeight = 0;
    for (int width = std::max(64, widest); width <= pageSide; width += 32) {
        const int height = arrange(order, width);
        if (height <= pageSide && (!bestWidth || width * height < bestWidth * bestHeight)) {
            bestWidth = width;
            bestHeight = height;
        }
    }
    if (!bestWidth)
        throw Error("the pictures of " + name + " don't fit on one page of " + std::to_string(pageSide) + " pixels");
    arrange(order, bestWidth);

    display::Bitmap picture(bestWidth, bestHeight);
    for (const Frame& frame : frames) {
        for (int y = -1; y <= frame.height; ++y) {
            const auto source = frame.sheet->row(frame.top + std::clamp(y, 0, frame.height - 1));
            const auto target = picture.row(frame.y + y);
            for (int x = -1; x <= frame.width; ++x)
                target[size_t(frame.x + x)] = source[size_t(frame.left + std::clamp(x, 0, frame.width - 1))];
        }
    }
    return picture;
}

std::string folderOf(std::string_view source) // "parts/art/Common/Common.icons.json" gives "Common"
{
    const std::string_view file = source.substr(source.rfind('/') + 1);
    return std::string(file.substr(0, file.find('.')));
}

// `made` is the path of the page without its ending.
void pack(Bench& bench, const std::string& made, bool isTheme)
{
    std::vector<display::Bitmap> drawings(bench.sources().size());
    std::vector<Frame> frames;
    std::set<std::string> names;
    for (size_t i = 0; i < bench.sources().size(); ++i) {
        const std::string& source = bench.sources()[i];
        if (!source.ends_with(".json"))
            continue;
        drawings[i] = display::readImage(bench.read(source.substr(0, source.size() - 5) + ".png"));
        const Value list = bench.json(source);
        for (const Value& entry : list.items()) {
            Frame frame{
                .name = (isTheme ? "" : folderOf(source) + "/") + entry["name"].toText(), .sheet = &drawings[i], .entry = entry};
            frame.left = int(entry["x"].toNumber());
            frame.top = int(entry["y"].toNumber());
            frame.width = int(entry["width"].toNumber());
            frame.height = int(entry["height"].toNumber());
            if (!names.insert(frame.name).second)
                throw Error("two pictures are called \"" + frame.name + "\"");
            frames.push_back(std::move(frame));
        }
    }
    const display::Bitmap picture = page(made, frames);

    Value list = Value::list();
    for (const Frame& frame : frames) {
        Value entry = Value::map(
            {{"name", frame.name}, {"x", frame.x}, {"y", frame.y}, {"width", frame.width}, {"height", frame.height}});
        for (const char* extra : {"scale9", "color"}) {
            if (!frame.entry[extra].isNone())
                entry.set(extra, frame.entry[extra]);
        }
        list.add(std::move(entry));
    }
    const std::string ending = isTheme ? ".png" : ".webp";
    Value description = Value::map({{"imagePath", made.substr(made.rfind('/') + 1) + ending}});
    if (!isTheme)
        description.set("scale", artScale);
    description.set("SubTexture", std::move(list));
    bench.write(made + ending, isTheme ? display::writePng(picture) : display::writeWebp(picture, 100));
    bench.write(made + ".json", json::write(description));
}

std::vector<Task> tasks(const Files& files)
{
    std::map<std::string, std::vector<std::string>> folders;
    for (const std::string& path : files.list("parts/art"))
        folders[path.substr(drawn.size(), path.rfind('/') - drawn.size())].push_back(path);
    std::vector<Task> all;
    for (auto& [folder, sources] : folders) {
        const bool isTheme = folder == "theme";
        const std::string made = isTheme        ? "app/vuzo"
            : folder.starts_with("SlotThemes/") ? "served/images2/" + folder
                                                : "app/assets/images2/" + folder;
        all.push_back({folder, std::move(sources), [made, isTheme](Bench& bench) { pack(bench, made, isTheme); }});
    }
    return all;
}

}

const Step atlases{"atlases", __FILE__, tasks};

}
