#pragma once
#include "base/Value.h"
#include "games/BaseGameData.h"
#include "machines/SlotsOutcome.h"
#include "records/Drink.h"
#include "records/GrantableGeneric.h"
#include "records/SeatSummary.h"

namespace dataModel::slots {

// A player at a slot machine.
struct SlotMachinePlayer : PlayerIdentity {
    std::string playerId;
    int32_t seatNumber = 0;
    double chips = unset, xp = unset;
    uint32_t level = 0;
    int32_t vipSpecId = 0, vipPoints = 0;
    std::string tournamentClass;
    int32_t tournamentEntryId = 0;
    Ref<const GrantableGeneric> foreshadowCollectible;
    std::vector<Ref<Drink>> activeDrinks;
    void removeDrink(uint32_t instanceId, const spec::SpecReference&);
    static void describe(Describe<SlotMachinePlayer>&);
};

// A bank: the players who sit at the same machine, and their latest actions. Each answer about the bank contains it.
struct SlotsBankData : BaseGameData {
    static constexpr const char *WAIT_TOURNAMENT_START_STATE = "WAIT_TOURNAMENT_START",
                                *TOURNAMENT_IN_PROGRESS_STATE = "TOURNAMENT_IN_PROGRESS",
                                *TOURNAMENT_ENDED_STATE = "TOURNAMENT_ENDED";
    int32_t specId = 0, spinNumber = 0;
    Dictionary<std::string, Ref<SlotMachinePlayer>> players; // by user id
    static void describe(Describe<SlotsBankData>&);
};

}

namespace dataModel::action {

struct SlotsSitAction : ActionData {
    uint32_t seatNumber = 0;
    Ref<slots::SlotMachinePlayer> player;
    std::string action() const override { return "SlotsSitAction"; }
    static void describe(Describe<SlotsSitAction>&);
};

struct SlotsLeaveAction : ActionData {
    std::string playerId;
    int32_t seatNumber = 0;
    std::string action() const override { return "SlotsLeaveAction"; }
    std::string params() const override { return playerId + " (" + std::to_string(seatNumber) + ")"; }
    static void describe(Describe<SlotsLeaveAction>&);
};

// A player has spun.
struct SpinAction : ActionData {
    enum Result : uint32_t { RESULT_LOSE, RESULT_WIN, RESULT_BIG_WIN, RESULT_SCATTER, RESULT_BONUS };
    static constexpr const char* SPIN_RESULT_STRINGS[] = {"Lose", "Win", "Big Win", "Scatter", "Bonus"};
    std::string playerId;
    uint32_t seatNumber = 0;
    double lineBet = unset;
    int32_t linesPlayed = 0;
    std::vector<Ref<const data::betable::SlotsOutcome>> wins;
    double endingChips = unset;
    Value socialSpins;
    std::vector<Ref<const SeatSummary>> seatSummaries;
    std::string action() const override { return "SpinAction"; }

    struct Summary {
        double payout = 0;
        std::string symbol; // a symbol of the highest win; empty without a win
        Result result = RESULT_LOSE;
    };
    Summary summary() const; // what the other players at the bank see of the spin
    static void describe(Describe<SpinAction>&);
};

}
