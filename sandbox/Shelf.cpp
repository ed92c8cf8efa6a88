#include "Shelf.h"
#include "base/Error.h"
#include "base/Numbers.h"
#include "data/Amf.h"
#include "data/Json.h"
#include <fstream>

namespace house {

namespace {

std::optional<Bytes> readFile(const std::string& place)
{
    std::ifstream file(place, std::ios::binary | std::ios::ate);
    if (!file)
        return {};
    std::vector<uint8_t> content(size_t(file.tellg()));
    file.seekg(0);
    file.read(reinterpret_cast<char*>(content.data()), std::streamsize(content.size()));
    return file ? std::optional(Bytes(std::move(content))) : std::nullopt;
}

std::string specName(std::string_view type, double id)
{
    return std::string(type) + " " + numberText(id);
}

}

Shelf::Shelf(const std::string& folder)
{
    const std::optional<Bytes> list = readFile(folder + "/served/hashes.tsv");
    if (!list)
        throw Error("there is no content in " + folder);
    for (std::string_view lines = list->text(); !lines.empty();) {
        const std::string_view line = lines.substr(0, lines.find('\n'));
        lines.remove_prefix(std::min(line.size() + 1, lines.size()));
        const size_t tab = std::min(line.find('\t'), line.size());
        std::string hash(line.substr(0, tab)), path(line.substr(std::min(tab + 1, line.size())));
        std::optional<Bytes> content = readFile(folder + "/served/" + path);
        if (!content)
            content = readFile(folder + "/app/assets/" + path);
        if (!content)
            throw Error(path + " is missing in " + folder);
        _files.emplace(path, std::move(*content));
        _hashes.emplace(path, hash);
        _paths.emplace(std::move(hash), std::move(path));
    }
    const std::optional<Bytes> key = readFile(folder + "/parts/store/key.pem");
    if (!key)
        throw Error("the store has no key in " + folder);
    _storeKey = key->text();
    readSpecs();
}

void Shelf::readSpecs()
{
    const Bytes* file = find("static_data.amf");
    if (!file)
        throw Error("there are no specs");
    ByteReader index(*file);
    const int32_t start = index.i32();
    for (int32_t types = index.i32(); types > 0; --types) {
        std::string type = index.text16();
        type.erase(0, type.rfind('.') + 1);
        for (int32_t count = index.i32(); count > 0; --count) {
            const double id = double(index.i64());
            ByteReader value(*file, size_t(start + index.i32()));
            index.i32();
            _specs.emplace(specName(type, id), amf::read(value));
        }
    }
    const Value machines = json("machines.json");
    for (const Value& machine : machines.items()) {
        const std::string_view type = machine["_type"].text();
        _specs.emplace(specName(type.substr(type.rfind('.') + 1), machine["id"].toNumber()), machine);
    }
}

const Bytes* Shelf::find(std::string_view name) const
{
    if (auto file = _files.find(name); file != _files.end())
        return &file->second;
    const auto path = _paths.find(name.substr(0, name.rfind('.')));
    return path == _paths.end() ? nullptr : &_files.find(path->second)->second;
}

std::string Shelf::languageOf(std::string locale) const
{
    std::ranges::replace(locale, '-', '_');
    const std::string language = locale.substr(0, locale.find('_'));
    const std::string folder = "texts/";
    for (const std::string& beginning : {folder + locale + ".", folder + language + ".", folder + language + "_"}) {
        if (const auto found = _files.lower_bound(beginning); found != _files.end() && found->first.starts_with(beginning))
            return found->first.substr(folder.size(), found->first.find('.') - folder.size());
    }
    return "en";
}

std::string Shelf::hashOf(std::string_view path) const
{
    const auto found = _hashes.find(path);
    return found == _hashes.end() ? "" : found->second;
}

std::string Shelf::hashesOf(std::string_view word) const
{
    std::string lines;
    for (const auto& [path, hash] : _hashes) {
        if (path.find(word) != path.npos)
            lines += hash + '\t' + path + '\n';
    }
    return lines;
}

const Value& Shelf::json(std::string_view path) const
{
    if (const auto read = _read.find(path); read != _read.end())
        return read->second;
    const Bytes* file = find(path);
    if (!file)
        throw Error("there is no " + std::string(path));
    return _read.emplace(path, json::read(file->text())).first->second;
}

std::vector<Value> Shelf::specs(std::string_view type) const
{
    std::vector<Value> found;
    const std::string begin = std::string(type) + " ";
    for (auto each = _specs.lower_bound(begin); each != _specs.end() && each->first.starts_with(begin); ++each)
        found.push_back(each->second);
    return found;
}

const Value& Shelf::spec(std::string_view type, double id) const
{
    static const Value none;
    const auto found = _specs.find(specName(type, id));
    return found == _specs.end() ? none : found->second;
}

std::string Shelf::text(std::string_view bundle, std::string_view key, std::string_view locale) const
{
    for (const std::string& language : {languageOf(std::string(locale)), std::string("en")}) {
        if (const Value& said = json("texts/" + language + ".json")[bundle][key]; !said.isNone())
            return said.toText();
    }
    return {};
}

std::string Shelf::said(std::string_view text, std::string_view locale) const
{
    const size_t dot = text.find('.');
    if (!text.starts_with('{') || !text.ends_with('}') || dot == text.npos)
        return std::string(text);
    return this->text(text.substr(1, dot - 1), text.substr(dot + 1, text.size() - dot - 2), locale);
}

Value Shelf::told(const Value& letter, std::string_view locale) const
{
    if (letter.has("said"))
        return said(letter["said"].text(), locale);
    Value all = letter;
    for (size_t at = 0; at < letter.items().size(); ++at)
        all.setAt(at, told(letter[at], locale));
    for (const auto& [key, each] : letter.entries())
        all.set(key, told(each, locale));
    return all;
}

}
