#pragma once
#include "machines/SlotMachineSpec.h"

namespace util {

// What a machine gives back, worked out from its strips alone. It reads paytables that name symbols by their ids: `match`,
// `symbols` and `multiplier`. A spin counts for the best combination on the line.
class GameStats {
public:
    using SlotMachineSpec = dataModel::spec::SlotMachineSpec;
    using Hits = std::map<const dataModel::spec::PaytableEntry*, double>;

    static double totalPermutations(const SlotMachineSpec&); // ways in which the reels can stop
    static Hits payTableFrequencies(const SlotMachineSpec&); // those in which each entry wins
    static double calculateRTP(const SlotMachineSpec&, const Hits&); // in parts of the bet
};

}
