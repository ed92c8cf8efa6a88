#include "Calendar.h"
#include "Casino.h"
#include "base/Error.h"
#include "data/Amf.h"
#include "data/Json.h"

// What the game fetches when it needs it: the records, layouts and files of one machine.
namespace house {

namespace {

// {"specs": {"type": "SlotMachineSpec", "ids": [4101]}} gives {"specs": [...]}.
Answer specSlices(OpenTurn& turn)
{
    const Value slices = json::read(turn.request.form.text("slices"));
    Value answer = Value::map();
    for (const auto& [name, slice] : slices.entries()) {
        Value specs = Value::list();
        for (const Value& id : slice["ids"].items()) {
            if (const Value& spec = turn.casino.shelf().spec(slice["type"].text(), id.toNumber()); !spec.isNone())
                specs.add(dated(spec, turn.casino.now()));
        }
        answer.set(name, std::move(specs));
    }
    return turn.raw(amf::write(answer), "application/x-amf");
}

// Of all paths that contain one of the words: "HarbourLights|SlotThemes/Common/".
Answer hashes(OpenTurn& turn)
{
    std::string lines;
    for (std::string_view words = turn.request.form.text("filter"); !words.empty();) {
        const std::string_view word = words.substr(0, words.find('|'));
        words.remove_prefix(std::min(word.size() + 1, words.size()));
        if (!word.empty())
            lines += turn.casino.shelf().hashesOf(word);
    }
    return turn.text(std::move(lines));
}

// Every second theme is told only by its name at the content hosts.
Answer themeLayouts(OpenTurn& turn)
{
    const std::string path = std::string(turn.request.query.text("filter")) + ".pack";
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
    routes.open("layoutDataFiltered", themeLayouts);
}

}
