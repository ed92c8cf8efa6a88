#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace mediator {

// Calculates how far the player has come on a map, and how its castles are drawn. A fortress is the castle of a machine; other
// castles are checkpoints. Each found piece of a machine's collection is a point, and `checkpoints` points lead from one castle
// to the next. A complete collection opens the next fortress, if its machine is released and the player has enough torches.
struct MapProgress {
    struct Machine {
        bool hasCollection = true; // the spec of its collection is known
        bool isComplete = false;
        int32_t collected = 0;
        int32_t torchesNeeded = 0;
        bool isComingSoon = false;
    };
    struct Map {
        std::vector<Machine> machines;
        std::vector<bool> isFortress; // by castle
        int32_t checkpoints = 3; // castles after each fortress
        int32_t torches = 0; // held
        int32_t previous = -1; // castle at the last visit; -1: this is the first
    };
    struct Castle {
        const char* animation = nullptr; // null: unchanged
        bool showsTorches = false;
        bool isComingSoon = false; // fortresses only
    };

    explicit MapProgress(const Map&);

    int32_t points = 0;
    std::vector<Castle> castles;
    int32_t marker = 0; // the castle where the player stands
    int32_t reached = -1; // the castle to be saved for the next visit; -1: unchanged
    int32_t shown = -1; // the castle to scroll to; -1: none
    bool isRetracing = false; // there are new castles: the map starts where the player was at the last visit
    std::vector<int32_t> pops; // castles reached since the last visit, in order
    std::string torchCount; // torches held and needed for the next fortress; empty: unchanged
    int32_t nextMachine = 1; // index of the next machine to open
    int32_t unlockedIslands = 0; // index of the machine where the last piece was found

private:
    void count(const Map&);
    void walk(const Map&, int32_t end);
    void lookAhead(const Map&);
};

}
