#include "Steps.h"
#include "data/Json.h"
#include "util/PackedSpecs.h"
#include <filesystem>
#include <set>

namespace pack {

namespace {

std::string typeOf(const std::string& source)
{
    return std::filesystem::path(source).stem().string();
}

// specs/LevelSpec.json holds a list of them.
void packAll(Bench& bench)
{
    Value all = Value::list();
    for (const std::string& source : bench.sources()) {
        std::set<double> ids;
        const Value specs = bench.json(source);
        if (specs.kind() != Value::Kind::List)
            throw SourceError(source, "the specs of a class are one list");
        for (Value spec : specs.items()) {
            if (!ids.insert(spec["id"].numberOr(0)).second || *ids.begin() <= 0)
                throw SourceError(source, "every spec has an id of its own, not \"" + spec["id"].toText() + "\"");
            spec.set("_type", "dataModel.spec." + typeOf(source));
            all.add(std::move(spec));
        }
    }
    bench.write("served/static_data.amf", util::packSpecs(all));
}

std::vector<Task> tasks(const Files& files)
{
    return {{"static_data.amf", files.list("specs", ".json"), packAll}};
}

}

const Step specs{"specs", __FILE__, tasks};

}
