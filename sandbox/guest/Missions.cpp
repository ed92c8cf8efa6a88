#include "Missions.h"
#include "../Guest.h"
#include "../Shelf.h"

namespace house {

namespace {

constexpr double missionTime = 86'400'000; // until the day ends
constexpr int masterMission = 100; // its spec; those of the daily missions follow

double measured(const Guest& guest, std::string_view what)
{
    if (what == "level")
        return guest.level();
    if (what == "xp")
        return guest.xp;
    return guest.counters.of(what);
}

Value stateOf(const Guest& guest, const Shelf& shelf, int id, const Value& mission)
{
    return Value::map({{"_type", "MissionState"}, {"missionId", id}, {"missionSpecId", mission["spec"]},
        {"expiration", (guest.missions.day + 1) * missionTime},
        {"rewards", shelf.spec("MissionSpec", mission["spec"].toNumber())["rewards"]},
        {"progressFraction", Value::list({mission["done"], mission["needed"]})}});
}

// Chooses one mission for each "place" of the day. They are the same for all players with slot machines, and others for players
// who only have table games. Some are for beginners only.
void beginDay(Guest& guest, const Shelf& shelf, double today)
{
    std::map<int, std::vector<int>> places;
    for (int id = masterMission + 1; !shelf.spec("MissionSpec", id).isNone(); ++id) {
        const Value& spec = shelf.spec("MissionSpec", id);
        if (guest.isMeant(spec) && guest.level() <= spec["maxLevel"].numberOr(guest.level()))
            places[spec["place"].toInt32()].push_back(id);
    }
    int id = guest.missions.all.empty() ? 0 : guest.missions.all.rbegin()->first; // ids are never used again
    guest.missions.all.clear();
    guest.missions.day = today;
    auto add = [&](int specId, double initial, double needed) {
        guest.missions.all[++id] = Value::map({{"spec", specId}, {"initial", initial}, {"needed", needed}, {"done", 0}});
        guest.tell(Value::map({{"_type", "NewMissionEvent"}, {"state", stateOf(guest, shelf, id, guest.missions.all[id])}}));
    };
    Random dice{uint64_t(today)};
    for (const auto& [place, ids] : places) {
        const int chosen = ids[size_t(dice.whole(0, int64_t(ids.size()) - 1))];
        const Value& spec = shelf.spec("MissionSpec", chosen);
        const double growth = 1 + spec["growth"].numberOr(0) * (guest.level() - 1);
        add(chosen, measured(guest, spec["counter"].text()), std::round(spec["target"].toNumber() * growth));
    }
    add(masterMission, 0, double(places.size()));
}

void pay(Guest& guest, const Shelf& shelf, int id, int specId, double now)
{
    const double bonus = specId == masterMission ? shelf.spec("VIPSpec", guest.club.tier)["rewards"]["levelUp"].numberOr(1) : 1;
    Value rewards = Value::list();
    for (Value reward : shelf.spec("MissionSpec", specId)["rewards"].items()) {
        if (reward.has("amount"))
            reward.set("amount", std::floor(reward["amount"].toNumber() * bonus));
        rewards.add(std::move(reward));
    }
    guest.give(Value::map({{"_type", "com.vuviruzuvoruz.common.missions.MissionPendingReward"}, {"missionId", id},
                   {"specId", specId}, {"rewards", rewards}}),
        now);
}

}

void openMissions(Guest& guest, const Shelf& shelf, double now)
{
    if (const double today = std::floor(now / missionTime); guest.missions.areOn && today != guest.missions.day)
        beginDay(guest, shelf, today);
}

void Missions::takeTurns(double now)
{
    const double today = std::floor(now / missionTime);
    // Some play past midnight: the missions that they have begun then stay for one more day.
    const bool areUnderWay = areOn && day == today && lastChange == today - 1
        && std::ranges::any_of(all, [](const auto& each) { return each.second["done"].toNumber() > 0; });
    if (lastChange == today || areUnderWay)
        return;
    lastChange = today;
    areOn = !areOn;
}

void judgeMissions(Guest& guest, const Shelf& shelf, double now)
{
    // A login can come before the missions of its day: those of an earlier day don't count any more.
    if (!guest.missions.areOn || guest.missions.day != std::floor(now / missionTime))
        return;
    int numDone = 0; // the master mission comes last in the list
    for (auto& [id, mission] : guest.missions.all) {
        const int specId = mission["spec"].toInt32();
        const double needed = mission["needed"].toNumber(), before = mission["done"].toNumber();
        const double reached = specId == masterMission
            ? numDone
            : measured(guest, shelf.spec("MissionSpec", specId)["counter"].text()) - mission["initial"].toNumber();
        const double done = std::clamp(std::floor(reached), before, needed);
        numDone += done >= needed;
        if (done == before)
            continue;
        mission.set("done", done);
        if (done >= needed)
            pay(guest, shelf, id, specId, now);
        else
            guest.tell(
                Value::map({{"_type", "MissionProgressPlayerEvent"}, {"missionState", stateOf(guest, shelf, id, mission)}}));
    }
}

void addMissions(const Guest& guest, const Shelf& shelf, Value& record)
{
    if (!guest.missions.areOn)
        return;
    Value all = Value::list(), active = Value::map();
    for (const auto& [id, mission] : guest.missions.all) {
        const bool isMaster = mission["spec"].toInt32() == masterMission; // its state also tells the client when the day ends
        if (!isMaster)
            all.add(Value::map({{"specId", mission["spec"]}, {"missionId", id}}));
        if (isMaster || mission["done"].toNumber() < mission["needed"].toNumber())
            active.set(std::to_string(id), stateOf(guest, shelf, id, mission));
    }
    record.set("dailyChallenges", all);
    record.set("missionData", Value::map({{"activeMissions", active}}));
}

}
