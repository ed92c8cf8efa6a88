#include "Steps.h"
#include "data/Json.h"

namespace pack {

namespace {

// Reads bundles of texts: {"UI": {"Login_1": "Log in"}}.
Value readBundles(Bench& bench, const std::string& source)
{
    Value bundles = bench.json(source);
    for (const auto& [name, bundle] : bundles.entries()) {
        if (bundle.kind() != Value::Kind::Map)
            throw SourceError(source, "\"" + std::string(name) + "\" is no bundle of texts");
        for (const auto& [key, text] : bundle.entries()) {
            if (text.kind() != Value::Kind::Text)
                throw SourceError(source, std::string(name) + "." + std::string(key) + " is no text");
            if (std::ranges::count(text.text(), '\'') % 2)
                throw SourceError(
                    source, std::string(name) + "." + std::string(key) + " has a ' without a partner, which vanishes; write ’");
        }
    }
    return bundles;
}

// Texts that a language doesn't have are taken from English.
void packTexts(Bench& bench)
{
    Value bundles = readBundles(bench, bench.sources().front());
    const Value own = readBundles(bench, bench.sources().back());
    for (const auto& [name, bundle] : own.entries()) {
        Value merged = bundles[name];
        for (const auto& [key, text] : bundle.entries())
            merged.set(key, text);
        bundles.set(name, std::move(merged));
    }
    const std::string packed = json::write(bundles);
    bench.write("served/" + bench.sources().back(), packed);
    bench.write("app/" + bench.sources().back(), packed); // for the time before the client has reached the server
}

std::vector<Task> tasks(const Files& files)
{
    std::vector<Task> all;
    for (const std::string& path : files.list("texts", ".json"))
        all.push_back({path, {"texts/en.json", path}, packTexts});
    return all;
}

}

const Step texts{"texts", __FILE__, tasks};

}
