#include "Steps.h"
#include "data/Json.h"
#include "data/Xml.h"

namespace pack {

namespace {

void completeConfig(Bench& bench)
{
    Value config = bench.json("config.json"), common = config["common"];
    common.set("googlePlayLicenseKey", bench.read("parts/store/public.txt").text());
    config.set("common", std::move(common));
    bench.write("app/config.json", json::write(config));
}

std::vector<Task> tasks(const Files& files)
{
    std::vector<Task> all;
    // Parsed here, so that an error shows when packing and not when the game starts.
    auto copyJson = [&](const std::string& source, const std::string& made) {
        all.push_back({source, {source}, [made](Bench& bench) {
                           const Value content = bench.json(bench.sources()[0]);
                           bench.write(made, json::write(content));
                       }});
    };
    all.push_back({"config.json", {"config.json", "parts/store/public.txt"}, completeConfig});
    copyJson("application.json", "app/application.json");
    copyJson("people.json", "app/sandbox/social.json"); // for the simulated social network
    copyJson("news.json", "served/news.json");
    copyJson("tour.json", "served/tour.json");
    for (const char* folder : {"states", "reactionContextData"}) {
        for (const std::string& path : files.list(folder, ".json"))
            copyJson(path, "app/" + path);
    }
    for (const std::string& path : files.list("lobby", ".json")) // skeletons that are loaded by code
        copyJson(path, "app/assets/" + path);
    constexpr std::string_view pictures = "art/pictures/";
    for (const std::string& path : files.list("art/pictures", ".pex")) // particle emitters
        all.push_back({path, {path}, [made = "served/" + path.substr(pictures.size())](Bench& bench) {
                           const Bytes emitter = bench.read(bench.sources()[0]);
                           xml::read(emitter.text());
                           bench.write(made, emitter);
                       }});
    all.push_back({"people.json for the house", {"people.json"},
        [](Bench& bench) { bench.write("served/people.json", bench.read(bench.sources()[0])); }});
    return all;
}

}

const Step copies{"copies", __FILE__, tasks};

}
