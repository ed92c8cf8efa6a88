#include "Steps.h"
#include "core/PackedSpecs.h"
#include "data/Json.h"
#include <filesystem>
#include <set>

namespace pack {

namespace {

constexpr std::string_view maps = "specs/SlotsMapSpec.json";

std::string typeOf(const std::string& source)
{
    return std::filesystem::path(source).stem().string();
}

// Packs all specs. A file has the list of all specs of a class: specs/LevelSpec.json.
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

// Reads a machine. It can be based on another one: {"extends": "HarbourLights.json", "highLimit": true ...}.
Value machineIn(Bench& bench, const std::string& source)
{
    const Value own = bench.json(source);
    if (own["extends"].isNone())
        return own;
    Value machine = bench.json("machines/" + own["extends"].toText());
    for (const auto& [fact, value] : own.entries())
        machine.set(fact, value);
    machine.remove("extends");
    return machine;
}

// Machines without "_type" have reels; those that deal cards name their class.
std::string classOf(const Value& machine)
{
    return machine["_type"].textOr("SlotMachineSpec");
}

// The part of the machines' specs that the lobby needs. The client requests the rest when a player opens a machine.
void packStartup(Bench& bench)
{
    std::vector<Value> machines;
    const Value settings = Value::map({{"maxSocialSpins", 99}}); // friends can send more than the client's usual nine
    Value startup = Value::map({{"isTournamentsEnabled", true}, {"allowFeedPublish", true}, {"allowOpenGraphPublish", true},
        {"liveConfigData", settings}, {"extraAssetHashes", Value::map()}});
    for (const std::string& source : bench.sources()) {
        if (source == maps) {
            startup.set("slotsMapSpecs", bench.json(source));
            continue;
        }
        Value facts = machineIn(bench, source);
        for (const char* later : {"symbols", "reels", "paytable", "paylines", "house"})
            facts.remove(later);
        machines.push_back(std::move(facts));
    }
    for (const Value& map : startup["slotsMapSpecs"].items()) {
        for (const Value& id : map["machineSpecIds"].items()) {
            if (std::ranges::none_of(machines, [&](const Value& machine) { return machine["id"] == id; }))
                throw SourceError(maps, "no machine has the id " + id.toText());
        }
    }
    std::ranges::sort(machines, {}, [](const Value& machine) { return machine["id"].toNumber(); });
    Value withReels = Value::list(), withCards = Value::list();
    for (Value& machine : machines)
        (classOf(machine) == "SlotMachineSpec" ? withReels : withCards).add(std::move(machine));
    startup.set("slotSpecs", std::move(withReels));
    startup.set("bjSlotSpecs", std::move(withCards));
    bench.write("served/startup.json", json::write(startup));
}

// The complete specs of all machines, for the server.
void packMachines(Bench& bench)
{
    Value machines = Value::list();
    std::map<double, std::string> owners; // by id
    for (const std::string& source : bench.sources()) {
        Value machine = machineIn(bench, source);
        if (const auto [owner, isNew] = owners.try_emplace(machine["id"].toNumber(), source); !isNew)
            throw SourceError(source, "the id " + machine["id"].toText() + " belongs to " + owner->second);
        machine.set("_type", "dataModel.spec." + classOf(machine));
        machines.add(std::move(machine));
    }
    bench.write("served/machines.json", json::write(machines));
}

std::vector<Task> tasks(const Files& files)
{
    std::vector<std::string> machines = files.list("machines", ".json");
    const Task whole{"machines.json", machines, packMachines};
    machines.emplace_back(maps);
    return {
        {"static_data.amf", files.list("specs", ".json"), packAll}, {"startup.json", std::move(machines), packStartup}, whole};
}

}

const Step specs{"specs", __FILE__, tasks};

}
