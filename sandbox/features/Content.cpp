#include "Calendar.h"
#include "Casino.h"
#include "base/Error.h"
#include "data/Amf.h"
#include "data/Hash.h"
#include "data/Json.h"

// Specs, layouts and file hashes that the client requests later than its start, mostly for one slot machine.
namespace house {

namespace {

// Removes what clients mustn't know.
Value forClient(Value spec)
{
    spec.remove("house");
    return spec;
}

// {"specs": {"type": "SlotMachineSpec", "ids": [4101]}} gives {"specs": [...]}.
Answer specSlices(OpenTurn& turn)
{
    const Value slices = turn.request.form.json("slices");
    Value answer = Value::map();
    for (const auto& [name, slice] : slices.entries()) {
        Value specs = Value::list();
        for (const Value& id : slice["ids"].items()) {
            if (const Value& spec = turn.casino.shelf().spec(slice["type"].text(), id.toNumber()); !spec.isNone())
                specs.add(dated(forClient(spec), turn.casino.now()));
        }
        answer.set(name, std::move(specs));
    }
    return turn.raw(amf::write(answer), "application/x-amf");
}

// Lists the specs of machines like files, so that the client notices a changed paytable as it notices a changed picture.
std::string hashesOfSpecs(const Shelf& shelf, std::string_view word)
{
    std::string lines;
    for (const char* type : {"SlotMachineSpec", "BJSlotMachineSpec"}) {
        for (const Value& spec : shelf.specs(type)) {
            std::string path = "specs/" + spec["theme"].toText() + "/" + spec["id"].toText();
            std::erase(path, ' ');
            if (path.find(word) != path.npos)
                lines += hash::md5(json::write(forClient(spec))) + '\t' + path + '\n';
        }
    }
    return lines;
}

// For all paths that contain one of the words in "HarbourLights|SlotThemes/Common/".
Answer hashes(OpenTurn& turn)
{
    std::string lines;
    for (std::string_view words = turn.request.form.text("filter"); !words.empty();) {
        const std::string_view word = words.substr(0, words.find('|'));
        words.remove_prefix(std::min(word.size() + 1, words.size()));
        if (!word.empty())
            lines += turn.casino.shelf().hashesOf(word) + hashesOfSpecs(turn.casino.shelf(), word);
    }
    return turn.text(std::move(lines));
}

Answer hosts(OpenTurn& turn)
{
    return turn.text("https://content1.vesperoll.example/content/ https://content2.vesperoll.example/content/");
}

// Joins two packs. A pack has an index by name, followed by the values.
Bytes joined(const Bytes& first, const Bytes& second)
{
    ByteWriter index, values;
    int32_t count = 0;
    for (const Bytes& pack : {first, second}) {
        ByteReader reader(pack);
        const int32_t begin = reader.i32(), entries = reader.i32(), before = int32_t(values.position());
        for (int32_t entry = 0; entry < entries; ++entry) {
            index.text16(reader.text16());
            index.i32(before + reader.i32());
            index.i32(reader.i32());
        }
        count += entries;
        values.bytes(pack.slice(size_t(begin), pack.size() - size_t(begin)));
    }
    ByteWriter file;
    file.i32(int32_t(index.position()) + 8);
    file.i32(count);
    file.bytes(index.take());
    file.bytes(values.take());
    return file.take();
}

// Half of the themes are answered with their data, the others with a hash to fetch from the content hosts, so that both ways are
// used.
Answer themeLayouts(OpenTurn& turn)
{
    const std::string_view filter = turn.request.query.text("filter");
    if (const size_t end = filter.find('|'); end != filter.npos) {
        const Bytes* first = turn.casino.shelf().find(std::string(filter.substr(0, end)) + ".pack");
        const Bytes* second = turn.casino.shelf().find(std::string(filter.substr(end + 1)) + ".pack");
        if (!first || !second)
            return Reply{.status = 404};
        return turn.raw(amf::write(Value::map({{"data", joined(*first, *second)}})), "application/x-amf");
    }
    const std::string path = std::string(filter) + ".pack";
    const Bytes* pack = turn.casino.shelf().find(path);
    if (!pack)
        return Reply{.status = 404};
    const bool isFetched = path[0] % 2;
    return turn.raw(
        amf::write(isFetched ? Value::map({{"assetHash", turn.casino.shelf().hashOf(path)}}) : Value::map({{"data", *pack}})),
        "application/x-amf");
}

}

void serveContent(Routes& routes)
{
    routes.open("staticdataslice", specSlices);
    routes.open("asset_hash", hashes);
    routes.open("asset_urls", hosts);
    routes.open("layoutDataFiltered", themeLayouts);
}

}
