#pragma once
#include "base/Dictionary.h"
#include "base/Numbers.h"
#include "base/Object.h"
#include <string>
#include <vector>

namespace dataModel::slots {

// What a winning combination pays. The server pays wins; the client reads this for the paytable.
struct Payout : Record {
    virtual bool hasMoneyPayout() const { return false; }
    virtual std::vector<double> getMoneyPayouts() const { return {}; }
    static void describe(Describe<Payout>&);
};
using Payouts = std::vector<Ref<const Payout>>;

struct MoneyPayout : Payout {
    double amount = unset;
    bool hasMoneyPayout() const override { return true; }
    std::vector<double> getMoneyPayouts() const override { return {amount}; }
    static void describe(Describe<MoneyPayout>&);
};

struct WageConditionalMoneyPayout : Payout {
    Dictionary<std::string, double> wagerAmounts; // by wager
    bool hasMoneyPayout() const override { return true; }
    std::vector<double> getMoneyPayouts() const override;
    static void describe(Describe<WageConditionalMoneyPayout>&);
};

struct FreeSpinPayout : Payout {
    int32_t spins = 0;
    static void describe(Describe<FreeSpinPayout>&);
};

struct SocialSpinPayout : Payout {
    int32_t spins = 0;
    static void describe(Describe<SocialSpinPayout>&);
};

struct MultiplierPayout : Payout {
    double multiplier = unset;
    static void describe(Describe<MultiplierPayout>&);
};

struct ProgressiveJackpotPayout : Payout {
    static void describe(Describe<ProgressiveJackpotPayout>&);
};

struct Bonus : Payout { // starts a bonus game
    static void describe(Describe<Bonus>&);
};

struct CollectibleOnChancePayout : Payout {
    double chanceToHit = unset;
    int32_t rewardSetSpecId = 0;
    static void describe(Describe<CollectibleOnChancePayout>&);
};

struct MultiPayout : Payout { // pays all of its payouts
    Payouts payouts;
    bool hasMoneyPayout() const override { return !getMoneyPayouts().empty(); }
    std::vector<double> getMoneyPayouts() const override;
    template <class T> bool contains() const; // at any depth
    static void describe(Describe<MultiPayout>&);
};

template <class T> bool MultiPayout::contains() const
{
    for (const auto& each : payouts) {
        auto* nested = dynamic_cast<const MultiPayout*>(each.get());
        if (dynamic_cast<const T*>(each.get()) || (nested && nested->contains<T>()))
            return true;
    }
    return false;
}

}
