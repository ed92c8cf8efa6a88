#pragma once
#include "base/Date.h"
#include "base/Dictionary.h"
#include "base/Numbers.h"
#include "base/Object.h"
#include <vector>

namespace dataModel::slots {

// A series of free spins at one machine.
struct FreeSpins : Record {
    double wager = unset; // bet on each line
    std::vector<std::vector<int32_t>> payLines; // for each payline its row on each reel
    int32_t spins = 0; // remaining spins
    double totalWinnings = 0;
    Ref<FreeSpins> clone() const;
    static void describe(Describe<FreeSpins>&);
};

// State that a machine saves for the player. Some machines have derived classes with more fields.
struct SlotMachineState : Record {
    static void describe(Describe<SlotMachineState>&);
};

// The player's data at the slot machines, by machine spec id.
struct SlotsPlayer : Record {
    static constexpr int32_t MAX_SOCIAL_SPINS = 9;

    Date lastSpinTime; // client time
    int32_t vipSpecId = 0;
    Dictionary<int32_t, Ref<FreeSpins>> freeSpins;
    Dictionary<int32_t, int32_t> socialSpins;
    Dictionary<int32_t, Ref<const SlotMachineState>> themeState;

    FreeSpins* getFreeSpins(int32_t specId) const;
    int32_t getFreeSpinCount(int32_t specId) const;
    Dictionary<int32_t, Ref<FreeSpins>> cloneFreeSpinData() const;
    Dictionary<int32_t, int32_t> cloneSocialSpinCounts() const { return socialSpins; }
    static void describe(Describe<SlotsPlayer>&);
};

}
