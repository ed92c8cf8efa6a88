#pragma once
#include "base/Date.h"
#include "base/Dictionary.h"
#include "base/Numbers.h"
#include "base/Object.h"
#include <vector>

namespace dataModel::slots {

// A series of free spins at one machine.
struct FreeSpins : Record {
    double wager = unset; // on each line
    std::vector<std::vector<int32_t>> payLines; // rows, by reel
    int32_t spins = 0; // that are left
    double totalWinnings = 0;
    Ref<FreeSpins> clone() const;
    static void describe(Describe<FreeSpins>&);
};

// What a machine remembers for the player. Machines with more to remember have classes of their own.
struct SlotMachineState : Record {
    static void describe(Describe<SlotMachineState>&);
};

// The player at the slot machines; everything by the id of the machine's spec.
struct SlotsPlayer : Record {
    static constexpr int32_t MAX_SOCIAL_SPINS = 9;

    Date lastSpinTime; // by the client's clock
    int32_t vipSpecId = 0;
    Dictionary<int32_t, Ref<FreeSpins>> freeSpins;
    Dictionary<int32_t, int32_t> socialSpins;
    Dictionary<int32_t, Ref<const SlotMachineState>> themeState;

    FreeSpins* getFreeSpins(int32_t specId) const;
    int32_t getFreeSpinCount(int32_t specId) const;
    static void describe(Describe<SlotsPlayer>&);
};

}
