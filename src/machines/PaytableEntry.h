#pragma once
#include "machines/MatchRules.h"
#include "machines/Payouts.h"

namespace dataModel::spec {

struct SlotMachineSpec;

// The bet to which payouts refer.
struct PayoutWagerType {
    static constexpr const char *LINE = "LINE", *TOTAL_BET = "TOTAL_BET", *LINE_INTERSECTS = "LINE_INTERSECTS";
};

// A winning combination of a slot machine and its payouts.
struct PaytableEntry : Record {
    static constexpr const char *PROGRESSIVE_WIN = "ProgressiveWin", *MATCH_LEFT_TO_RIGHT = "left-to-right",
                                *MATCH_SCATTER = "scatter";

    std::string name; // outcomes of spins refer to it
    Ref<const slots::match::BaseMatch> when;
    // Each list has one element per count of the rule. `pay` is used for entries that only pay money, `payouts` for all others.
    std::vector<double> pay;
    slots::Payouts payouts;
    std::string payoutWagerType = PayoutWagerType::LINE;

    // Format of older machines, with symbols by id.
    std::string match;
    std::vector<int32_t> symbols;
    int32_t multiplier = 0;

    int countWildables(const SlotMachineSpec&) const; // places of `symbols` where a wild symbol may stand

    bool hasFreeSpins() const { return pays<slots::FreeSpinPayout>(); }
    bool hasPickBonusGame() const;
    bool hasProgressivePayout() const { return contains<slots::ProgressiveJackpotPayout>(); }
    template <class T> bool pays() const; // directly, not within a MultiPayout
    template <class T> bool contains() const; // also within MultiPayouts
    static void describe(Describe<PaytableEntry>&);
};

// A rule with its pays, and the name of what it triggers.
struct PaytableMatch : Record {
    Ref<const slots::match::BaseMatch> when;
    std::vector<int32_t> pay;
    std::string trigger;
    static void describe(Describe<PaytableMatch>&);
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
