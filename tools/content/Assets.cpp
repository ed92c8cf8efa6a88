#include "Steps.h"
#include "data/Amf.h"
#include "data/Json.h"
#include "data/Zip.h"
#include <algorithm>
#include <set>

namespace pack {

namespace {

constexpr std::string_view shipped = "app/assets/", served = "served/";

std::string assetPath(std::string_view made)
{
    return std::string(made.substr(made.starts_with(shipped) ? shipped.size() : served.size()));
}

std::string folderOf(std::string_view path)
{
    return std::string(path.substr(0, path.rfind('/')));
}

// Writes a map from each folder of pictures to the atlas that contains it: {"Common": "Common"}.
void listFolders(Bench& bench)
{
    std::map<std::string, std::string> atlases;
    for (const std::string& source : bench.sources()) {
        std::string atlas = assetPath(source).substr(std::string_view("images2/").size());
        atlas.resize(atlas.rfind('.'));
        if (atlas.starts_with("Blackjack/")) // each room has its own cards and names their atlas itself
            continue;
        const Value description = bench.json(source);
        for (const Value& picture : description["SubTexture"].items()) {
            const std::string name = picture["name"].toText();
            if (name.find('/') == name.npos)
                throw SourceError(source, "the picture \"" + name + "\" stands in no folder");
            // Some machines have pictures in UI/ too, and load them with their theme.
            if (name.starts_with("UI/") && atlas != "Keno")
                continue;
            auto [known, isNew] = atlases.emplace(folderOf(name), atlas);
            // Poker tables name the atlas of their chips themselves.
            if (!isNew && known->second != atlas && !atlas.starts_with("Poker/"))
                throw SourceError(source, "the folder \"" + known->first + "\" is in " + known->second + " already");
        }
    }
    Value manifest = Value::map();
    for (const auto& [folder, atlas] : atlases)
        manifest.set(folder, atlas);
    bench.write("app/assets/texture-manifest.json", json::write(manifest));
}

// Puts many files into one download.
Bytes bundle(Bench& bench)
{
    Value index = Value::map();
    double size = 0;
    for (const std::string& source : bench.sources()) {
        const Bytes content = bench.read(source);
        size += double(content.size());
        index.set(assetPath(source), content);
    }
    return zip::deflate(amf::write(Value::map({{"index", index}, {"size", size}}), "DataBundle"));
}

// One bundle with the pictures of each theme, and one with its sounds. The splash isn't in it, because the client needs it
// earlier, and neither are files that several themes share.
std::vector<Task> bundles(const Files& files)
{
    std::map<std::string, std::vector<std::string>> pictures, sounds;
    for (auto [root, themes] : {std::pair("served/images2/SlotThemes", &pictures), std::pair("served/sounds/SlotThemes", &sounds),
             std::pair("app/assets/sounds/Bingo", &sounds)}) {
        for (const std::string& path : files.list(root)) {
            const std::string_view inside = std::string_view(path).substr(std::string_view(root).size() + 1);
            if (inside.find("_Splash.") == inside.npos && !inside.starts_with("Common/"))
                (*themes)[std::string(inside.substr(0, inside.find('/')))].push_back(path);
        }
    }
    std::vector<Task> all;
    for (const auto& [theme, sources] : pictures) {
        all.push_back({"pictures of " + theme, sources, [theme](Bench& bench) {
                           const Bytes content = bundle(bench);
                           for (const char* profile : {"tablet43", "Retina43", "web"})
                               bench.write("served/bundles/" + theme + "_" + profile + "_no_sound.amf", content);
                       }});
    }
    for (const auto& [theme, sources] : sounds) {
        all.push_back({"sounds of " + theme, sources,
            [theme](Bench& bench) { bench.write("served/sounds/bundles/" + theme + ".amf", bundle(bench)); }});
    }
    return all;
}

// Machines ask for more atlases than they have. art/copies.json lists the additional names of each atlas.
std::vector<Task> otherNames(const Files& files)
{
    std::vector<Task> all;
    if (!files.has("art/copies.json"))
        return all;
    const Value copies = files.json("art/copies.json");
    for (const auto& [atlas, names] : copies.entries()) {
        const std::string page = "served/images2/" + std::string(atlas);
        if (!files.has(page + ".json"))
            throw SourceError("art/copies.json", "there is no atlas " + std::string(atlas));
        for (const Value& each : names.items()) {
            const std::string name = each.toText();
            if (files.has("served/images2/" + name + ".json"))
                throw SourceError("art/copies.json", name + " has pictures of its own");
            all.push_back({name, {page + ".json", page + ".webp"}, [name](Bench& bench) {
                               for (const std::string& source : bench.sources())
                                   bench.write("served/images2/" + name + source.substr(source.rfind('.')), bench.read(source));
                           }});
        }
    }
    return all;
}

std::vector<Task> folders(const Files& files)
{
    std::vector<std::string> atlases;
    for (const char* folder : {"app/assets/images2", "served/images2"}) {
        for (std::string& path : files.list(folder, ".json"))
            atlases.push_back(std::move(path));
    }
    std::vector<Task> all = bundles(files);
    for (const std::string& face :
        files.list("app/assets/images2/People")) { // portraits for players without a picture of their own
        all.push_back({"picture to choose: " + face, {face},
            [face](Bench& bench) { bench.write("app/sandbox/pictures" + face.substr(face.rfind('/')), bench.read(face)); }});
    }
    all.push_back({"texture-manifest.json", std::move(atlases), listFolders});
    for (Task& copy : otherNames(files))
        all.push_back(std::move(copy));
    return all;
}

bool isPicture(std::string_view path)
{
    return path.ends_with(".webp") || path.ends_with(".png") || path.ends_with(".jpg");
}

// Lists all files for the client. Shipped files need no hash, but the client only finds pictures by another ending if they are
// listed.
void listAssets(Bench& bench)
{
    Value manifest = Value::map();
    std::string names, hashes;
    for (const std::string& source : bench.sources()) {
        const std::string path = assetPath(source), hash = bench.at(source).hash;
        hashes += hash + "\t" + path + "\n";
        if (source.starts_with(shipped))
            names += path + "\n";
        if (!source.starts_with(shipped) || isPicture(path))
            manifest.set(path, hash);
    }
    bench.write("app/manifest.amf", amf::write(manifest));
    bench.write("app/shipped.txt", names);
    bench.write("served/hashes.tsv", hashes);
}

std::vector<Task> lists(const Files& files)
{
    std::vector<std::string> sources = files.list("app/assets");
    for (std::string& path : files.list("served"))
        sources.push_back(std::move(path));
    return {{"hashes.tsv", std::move(sources), listAssets}};
}

}

const Step gathered{"gathered", __FILE__, folders};
const Step assets{"assets", __FILE__, lists};

}
