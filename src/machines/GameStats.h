#pragma once
#include "machines/SlotMachineSpec.h"

namespace util {

// Calculates a machine's theoretical payout from its reel strips. Supports paytables that name symbols by id, in the fields
// `match`, `symbols` and `multiplier`. Only the best combination on the line pays.
class GameStats {
public:
    using SlotMachineSpec = dataModel::spec::SlotMachineSpec;
    using Hits = std::map<const dataModel::spec::PaytableEntry*, double>;

    static double totalPermutations(const SlotMachineSpec&); // number of combinations in which the reels can stop
    static Hits payTableFrequencies(const SlotMachineSpec&); // number of combinations in which each entry wins
    static double calculateRTP(const SlotMachineSpec&, const Hits&); // share of the bet that is paid back; 1 is the whole bet
};

}
