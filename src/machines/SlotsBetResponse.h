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

// Additional information about how the machine produced the window.
struct MachineExtraInfo : Record {
    static void describe(Describe<MachineExtraInfo>&);
};

// The symbols as they were drawn, before the machine replaced some of them.
struct OriginalWindow : MachineExtraInfo {
    std::vector<std::vector<std::string>> window;
    static void describe(Describe<OriginalWindow>&);
};

// The multiplier of wins in a series of free spins, which grows during the series.
struct MultiplierFreeSpinsState : SlotMachineState {
    int32_t multiplier = 1;
    static void describe(Describe<MultiplierFreeSpinsState>&);
};

}

namespace data::betable {

// The result of a spin. The server has decided everything; the machine only shows it.
struct SlotsBetResponse : Record {
    static constexpr const char *SPINTYPE_BET = "BET", *SPINTYPE_FREE = "FREE", *SPINTYPE_SOCIAL = "SOCIAL";

    using Window = std::vector<std::vector<std::string>>; // rows from the top, each with a symbol per reel
    Window window; // the visible symbols after the stop
    // hidden rows above and below, by their distance from the window's top row
    Dictionary<int32_t, std::vector<std::string>> windowContext;
    std::vector<int32_t> stops; // the place in the strip where each reel has stopped
    std::string reelSetName, spinType;
    int32_t specId = 0, spinNumber = 0;
    double gameId = unset; // the bank
    Date date;
    Ref<const dataModel::slots::MachineExtraInfo> machineExtraInfo;
    Ref<const dataModel::slots::SlotMachineState> machineState; // state of the machine after the spin

    std::vector<Ref<const SlotsOutcome>> outcomes;
    double payout = 0; // sum of all outcomes
    double multiplier = unset; // for all outcomes of the spin
    double wager = unset, lineBet = unset; // lineBet: wager per line
    // Sums of the outcomes. Bonus games aren't part of spinPayout(), and the jackpot is in neither sum.
    double spinPayout() const { return totals().spin; } // lines and scatters, with all multipliers
    double bonusPayout() const { return totals().bonus; }
    bool progressivePayout() const { return totals().hasJackpot; }
    bool hasMysteryBonus() const { return mysteryBonus || totals().isMystery; }
    int linesPlayed() const;

    double startingChips = unset;
    double endingChips = unset, finalChips = unset, endingXp = unset; // after the spin, including its win
    int32_t xp = 0; // gained by this spin
    std::vector<Ref<const dataModel::SeatSummary>> seatSummaries;
    const dataModel::SeatSummary* getSeatSummary(std::string_view userId) const;
    Dictionary<std::string, Ref<const dataModel::DrinksData>> drinks;
    double getTotalDrinkPayout() const; // chips

    int32_t freeSpinsRemaining = 0, freeSpinsAwarded = 0;
    int32_t collectedSocialSpins = 0, socialSpinsRemaining = 0;
    double totalFreeSpinWinnings = 0, freeSpinWager = 0;
    bool mysteryBonus = false;
    Ref<const model::SlotThemeStateModel> themeState;
    Ref<const dataModel::GrantableGeneric> foreshadowCollectible; // a collectible that the player will soon get
    Ref<const dataModel::social::GiftOffer> giftOpportunity;
    std::string ogRewardSignedData; // sent when the player shares the win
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
