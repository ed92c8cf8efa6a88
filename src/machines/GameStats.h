#pragma once
#include "machines/SlotMachineSpec.h"

namespace util {

// A paytable entry with wild symbols at some of the places where they may stand.
struct PaytableEntryVariant {
    size_t entry; // index of the original in the paytable
    std::vector<int32_t> symbols;
    double hits = -1; // -1: not counted yet

    // The number of ways in which the reels can stop so that it matches, including those where a better one matches too.
    double countHits(const dataModel::spec::SlotMachineSpec&, const dataModel::spec::ReelSet&) const;
    bool contains(const PaytableEntryVariant& other) const; // at its beginning
};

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
