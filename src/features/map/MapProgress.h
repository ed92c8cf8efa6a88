#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace mediator {

// How far a player has come on a map, and what its castles show of that.
//
// Each thing of a machine's collection is a point, and as many points as there are checkpoints lead from one castle to the next.
// The whole collection opens the next fortress, if its machine is there and the player has the torches for it.
struct MapProgress {
    struct Machine {
        bool hasCollection = true; // one is known
        bool isComplete = false;
        int32_t collected = 0;
        int32_t torchesNeeded = 0;
        bool isComingSoon = false;
    };
    struct Map {
        std::vector<Machine> machines;
        std::vector<bool> isFortress; // castle by castle
        int32_t checkpoints = 3; // behind each fortress
        int32_t torches = 0; // held
        int32_t previous = -1; // castle at the last visit; -1: this is the first
    };
    struct Castle {
        const char* animation = nullptr; // none: it stays as the layout has it
        bool showsTorches = false;
        bool isComingSoon = false; // fortresses only
    };

    explicit MapProgress(const Map&);

    int32_t points = 0;
    std::vector<Castle> castles;
    int32_t marker = 0; // the castle where the player stands
    int32_t reached = -1; // the same, to remember; -1: as before
    int32_t shown = -1; // the castle to scroll to; -1: none
    bool isRetracing = false; // the castles reached before come alight on the way there
    std::vector<int32_t> pops; // castles reached since the last visit, one after the other
    std::string torchCount; // held and needed, for the next fortress; empty: as before
    int32_t nextMachine = 1; // to be opened
    int32_t unlockedIslands = 0; // machines with a whole collection, without the last of them

private:
    void count(const Map&);
    void walk(const Map&, int32_t end);
    void lookAhead(const Map&);
};

}
