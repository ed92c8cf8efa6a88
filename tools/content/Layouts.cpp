#include "Steps.h"
#include "data/Amf.h"

namespace pack {

namespace {

constexpr std::string_view root = "layouts/", themes = "layouts/slots/";

// The theme to whose pack a layout belongs; empty for layouts that ship with the game.
std::string themeOf(std::string_view path)
{
    if (!path.starts_with(themes))
        return {};
    path.remove_prefix(themes.size());
    const size_t end = path.find('/');
    const std::string_view folder = end == path.npos ? std::string_view() : path.substr(0, end);
    const bool isShared = folder == "template" || folder == "classic";
    return isShared ? std::string() : std::string(folder);
}

// Expressions know no "a ? b : c": they would read it as a name without a value.
void refuseQuestions(const std::string& source, const Value& value)
{
    for (const Value& item : value.items())
        refuseQuestions(source, item);
    for (const auto& [key, entry] : value.entries())
        refuseQuestions(source, entry);
    if (!value.text().starts_with('(') && !value.text().starts_with("@("))
        return;
    bool isQuoted = false;
    for (const char letter : value.text()) {
        isQuoted ^= letter == '\'';
        if (letter == '?' && !isQuoted)
            throw SourceError(source, "\"?\" is no operator of expressions: " + value.toText());
    }
}

// Writes an index by name, followed by the encoded layouts.
void packLayouts(Bench& bench, const std::string& made)
{
    ByteWriter index, values;
    for (const std::string& source : bench.sources()) {
        const Value layout = bench.json(source);
        if (layout.kind() != Value::Kind::Map)
            throw SourceError(source, "a layout is one object");
        refuseQuestions(source, layout);
        index.text16(std::string_view(source).substr(root.size()));
        index.i32(int32_t(values.position()));
        const Bytes encoded = amf::write(layout);
        index.i32(int32_t(encoded.size()));
        values.bytes(encoded);
    }
    ByteWriter file;
    file.i32(int32_t(index.position()) + 8);
    file.i32(int32_t(bench.sources().size()));
    file.bytes(index.take());
    file.bytes(values.take());
    bench.write(made, file.take());
}

std::vector<Task> tasks(const Files& files)
{
    std::map<std::string, std::vector<std::string>> packs = {{"", {}}};
    for (std::string& path : files.list("layouts", ".json"))
        packs[themeOf(path)].push_back(std::move(path));
    std::vector<Task> all;
    for (auto& [theme, layouts] : packs) {
        const std::string made = theme.empty() ? "app/layouts.pack" : "served/" + theme + ".pack";
        all.push_back({made, std::move(layouts), [made](Bench& bench) { packLayouts(bench, made); }});
    }
    return all;
}

}

const Step layouts{"layouts", __FILE__, tasks};

}
