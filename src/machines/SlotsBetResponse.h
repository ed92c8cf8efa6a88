#pragma once
#include "base/Date.h"
#include "machines/SlotsOutcome.h"
#include "machines/SpinResponseVariable.h"
#include "machines/ThemeStates.h"
#include "records/Drink.h"
#include "records/GiftOffer.h"
#include "records/SeatSummary.h"
#include "records/SlotsPlayer.h"

namespace dataModel::slots {

// How a machine came to what it shows.
struct MachineExtraInfo : Record {
    static void describe(Describe<MachineExtraInfo>&);
};

// The symbols as they were drawn, before the machine replaced some.
struct OriginalWindow : MachineExtraInfo {
    std::vector<std::vector<std::string>> window;
    static void describe(Describe<OriginalWindow>&);
};

// The series of free spins pays more and more.
struct MultiplierFreeSpinsState : SlotMachineState {
    int32_t multiplier = 1;
    static void describe(Describe<MultiplierFreeSpinsState>&);
};

}

namespace data::betable {

// What a spin of a slot machine brings. The server has decided all of it; the machine plays it back.
struct SlotsBetResponse : Record {
    static constexpr const char *SPINTYPE_BET = "BET", *SPINTYPE_FREE = "FREE", *SPINTYPE_SOCIAL = "SOCIAL";

    using Window = std::vector<std::vector<std::string>>; // rows from the top, a symbol for each reel
    Window window; // the symbols that stop in view
    Dictionary<int32_t, std::vector<std::string>> windowContext; // rows around it, counted from its top
    std::string reelSetName, spinType;
    int32_t specId = 0;
    Ref<const dataModel::slots::MachineExtraInfo> machineExtraInfo;
    Ref<const dataModel::slots::SlotMachineState> machineState; // what the machine remembers from now on

    std::vector<Ref<const SlotsOutcome>> outcomes;
    double payout = 0; // all of them together
    double multiplier = unset; // of the whole spin
    double wager = unset, lineBet = unset; // on each line
    // What the outcomes sum up to. Bonus games count by themselves, the jackpot not at all.
    double spinPayout() const { return totals().spin; } // lines and scatters, with all multipliers
    double bonusPayout() const { return totals().bonus; }
    bool progressivePayout() const { return totals().hasJackpot; }
    bool hasMysteryBonus() const { return mysteryBonus || totals().isMystery; }
    int linesPlayed() const;

    double endingChips = unset, finalChips = unset, endingXp = unset; // after the spin, its win included
    int32_t xp = 0; // earned by it
    std::vector<Ref<const dataModel::SeatSummary>> seatSummaries;
    const dataModel::SeatSummary* getSeatSummary(std::string_view userId) const;
    Dictionary<std::string, Ref<const dataModel::DrinksData>> drinks;
    double getTotalDrinkPayout() const; // chips

    int32_t freeSpinsRemaining = 0, freeSpinsAwarded = 0;
    double totalFreeSpinWinnings = 0, freeSpinWager = 0;
    bool mysteryBonus = false;
    Ref<const model::SlotThemeStateModel> themeState;
    Ref<const dataModel::GrantableGeneric> foreshadowCollectible; // one that will come soon
    Ref<const dataModel::social::GiftOffer> giftOpportunity;
    std::string ogRewardSignedData; // goes along when the player shares the win
    std::vector<Ref<const dataModel::slots::SpinResponseVariable>> spinResponseVariables;
    static void describe(Describe<SlotsBetResponse>&);

private:
    struct Totals {
        double spin = 0, bonus = 0;
        bool hasJackpot = false, isMystery = false;
    };
    const Totals& totals() const;
    mutable std::optional<Totals> _totals;
};

}
