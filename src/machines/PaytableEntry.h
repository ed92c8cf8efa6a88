#pragma once
#include "machines/MatchRules.h"
#include "machines/Payouts.h"

namespace dataModel::spec {

struct SlotMachineSpec;

// A winning combination of a slot machine, and what it pays.
struct PaytableEntry : Record {
    static constexpr const char *PROGRESSIVE_WIN = "ProgressiveWin", *MATCH_LEFT_TO_RIGHT = "left-to-right",
                                *MATCH_SCATTER = "scatter";

    std::string name; // what has won names its entry by it
    Ref<const slots::match::BaseMatch> when;
    // One for each count of the rule: either money alone, or whatever there is to win.
    std::vector<double> pay;
    slots::Payouts payouts;
    std::string payoutWagerType = "LINE"; // to which the pays refer: LINE, TOTAL_BET, LINE_INTERSECTS

    // How older machines say it: symbols by their ids.
    std::string match;
    std::vector<int32_t> symbols;
    int32_t multiplier = 0;

    bool hasFreeSpins() const { return pays<slots::FreeSpinPayout>(); }
    template <class T> bool pays() const; // by itself, not among others
    template <class T> bool contains() const; // at any depth
    static void describe(Describe<PaytableEntry>&);
};

template <class T> bool PaytableEntry::pays() const
{
    for (const auto& each : payouts) {
        if (dynamic_cast<const T*>(each.get()))
            return true;
    }
    return false;
}

template <class T> bool PaytableEntry::contains() const
{
    for (const auto& each : payouts) {
        auto* several = dynamic_cast<const slots::MultiPayout*>(each.get());
        if (dynamic_cast<const T*>(each.get()) || (several && several->contains<T>()))
            return true;
    }
    return false;
}

}
