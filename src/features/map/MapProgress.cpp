#include "map/MapProgress.h"
#include <algorithm>

namespace mediator {

namespace {

constexpr int32_t pointsOfMachine = 12;

}

MapProgress::MapProgress(const Map& map)
    : castles(map.isFortress.size())
{
    const int32_t numCastles = int32_t(castles.size());
    for (int32_t i = 0; i < numCastles; ++i) {
        const size_t machine = size_t(i / (map.checkpoints + 1));
        castles[size_t(i)].isComingSoon
            = map.isFortress[size_t(i)] && (machine >= map.machines.size() || map.machines[machine].isComingSoon);
    }
    count(map);
    if (points == 0 || numCastles == 0)
        return;
    const int32_t checkpoints = std::max(map.checkpoints, 1), castlesOfMachine = checkpoints + 1;
    unlockedIslands = (points - 1) / (castlesOfMachine * checkpoints);
    marker = std::min(points / checkpoints, numCastles - 1);
    walk(map, marker);
    lookAhead(map);
    nextMachine = (marker + castlesOfMachine) / castlesOfMachine;
}

void MapProgress::count(const Map& map)
{
    for (const Machine& machine : map.machines) {
        if (!machine.hasCollection || map.torches < machine.torchesNeeded)
            continue;
        if (!machine.isComplete) {
            points += machine.collected;
            return;
        }
        points += pointsOfMachine;
    }
}

void MapProgress::walk(const Map& map, int32_t end)
{
    if (end < map.previous) // fewer pieces than at the last visit, for example after a restart: nothing changes
        return;
    const bool isFirst = map.previous == -1, isNew = !isFirst && end > map.previous;
    size_t machine = 0;
    int32_t last = end;
    bool isBlocked = false;
    for (int32_t i = 0; i <= end; ++i) {
        Castle& castle = castles[size_t(i)];
        if (map.isFortress[size_t(i)]) {
            const bool isThere = machine < map.machines.size() && !map.machines[machine].isComingSoon;
            if (!isThere || map.torches < map.machines[machine].torchesNeeded) {
                castle.animation = "locked";
                castle.showsTorches = isThere;
                last = i;
                isBlocked = true;
                break;
            }
            ++machine;
        }
        const bool isPopping = isNew && i > map.previous; // dark until showNews() lights it up
        castle.animation = isPopping ? "locked" : "unlocked";
        if (isPopping)
            pops.push_back(i);
    }
    isRetracing = isNew;
    shown = isNew ? std::min(map.previous, last) : last;
    if (isBlocked)
        marker = std::max(marker - 1, 0);
    reached = marker; // not the closed fortress: it is still new when it opens later
}

void MapProgress::lookAhead(const Map& map)
{
    for (size_t i = size_t(marker) + 1; i < castles.size(); ++i) {
        if (!map.isFortress[i]) {
            castles[i].animation = "idle";
            continue;
        }
        const size_t machine = i / size_t(map.checkpoints + 1);
        if (machine < map.machines.size() && map.machines[machine].torchesNeeded > 0) {
            const int32_t needed = map.machines[machine].torchesNeeded;
            castles[i].showsTorches = true;
            torchCount = std::to_string(std::min(map.torches, needed)) + " / " + std::to_string(needed);
        }
        return;
    }
}

}
