#pragma once
#include "base/Value.h"
#include "machines/Payouts.h"
#include "machines/SlotsOutcome.h"
#include <limits>

namespace dataModel::bonus {

inline constexpr int32_t unlimited = std::numeric_limits<int32_t>::max();

// What a picked item contains. Amounts of money are multiples of the bet until the game converts them to chips.
struct PickGamePrize : Record {
    static constexpr const char *PAYOUT_MULTIPLIER = "PAYOUT_MULTIPLIER", *BONUS_MULTIPLIER = "BONUS_MULTIPLIER",
                                *BUST_MULTIPLIER = "BUST_MULTIPLIER", *BONUS_MULTIPLIER_ADDITION = "BONUS_MULTIPLIER_ADDITION",
                                *BONUS_GAME = "BONUS_GAME", *SPINS = "SPINS", *PICKS = "PICKS",
                                *PICKS_PAYOUT_MULTIPLIER = "PICKS_PAYOUT_MULTIPLIER",
                                *PICKS_REMAIN_MULTIPLIER = "PICKS_REMAIN_MULTIPLIER", *BUST = "BUST", *GOTO = "GOTO",
                                *PICKS_BONUS_MULTIPLIER = "PICKS_BONUS_MULTIPLIER";
    std::string type;
    double amount() const { return _amount; }
    void setAmount(double);
    double origAmount() const { return _origAmount; } // the first amount that was set
    double amount2 = unset; // for prizes with two amounts
    Value attributes; // for the layout
    double subtotal = 0;
    Ref<const PickGamePrize> times(double factor) const; // the same prize with another amount
    static void describe(Describe<PickGamePrize>&);

private:
    double _amount = unset, _origAmount = unset;
};
using Prizes = std::vector<Ref<const PickGamePrize>>;

struct PickStageOutcome : Record {
    int32_t initialPicks = unlimited;
    Prizes picks; // shown in this order, whichever items the player touches
    Prizes choices; // all items on the board; first those of `picks`
    static void describe(Describe<PickStageOutcome>&);
};

struct PickBonusGameOutcome : BonusOutcome {
    static constexpr const char* TYPE = "PickBonusResult";
    std::string bonusOutcomeType() const override { return TYPE; }
    std::vector<Ref<const PickStageOutcome>> stages;
    bool isPlayable() const;
    static void describe(Describe<PickBonusGameOutcome>&);
};

}

namespace dataModel::slots {

// The rules of one stage. The server decides the results with them.
struct PickStage : Record {
    int32_t minPicks = 0, maxPicks = bonus::unlimited, minPrizes = 0, maxBusts = bonus::unlimited;
    bonus::Prizes prizes;
    Value selectionCounts;
    Dictionary<std::string, Ref<const bonus::PickGamePrize>> payoutPrizes; // by the total, in bets, that opens the next stage
    bool autoAdvance = true;
    double threshold() const; // the lowest of these totals; 0 if there are none
    static void describe(Describe<PickStage>&);
};

struct PickBonusGame : Bonus {
    int32_t minPicks = 1, maxPicks = 1, maxBusts = bonus::unlimited;
    int32_t picks() const { return maxPicks == 1 ? minPicks : maxPicks; } // number at the start of the game
    bool revealOnStage = false; // each stage has its own board
    // If data set one of these twice, the first value stays.
    const std::string& bonusGameClass() const { return _bonusGameClass; }
    const std::string& bonusGameLayout() const { return _bonusGameLayout; }
    std::vector<Ref<const PickStage>> stages;
    static void describe(Describe<PickBonusGame>&);

private:
    template <std::string PickBonusGame::*M> void setFirst(const std::string& text)
    {
        if ((this->*M).empty())
            this->*M = text;
    }
    std::string _bonusGameClass, _bonusGameLayout;
};

}

// An older form of these rules. Servers may still send it; the games don't need it.
namespace dataModel::spec {

struct BonusGamePrize : Record {
    static constexpr const char *TYPE_PAYOUT_MULTIPLIER = "PAYOUT_MULTIPLIER", *TYPE_BONUS_MULTIPLIER = "BONUS_MULTIPLIER",
                                *TYPE_SPINS = "SPINS", *TYPE_PICKS = "PICKS", *TYPE_BUST = "BUST",
                                *TYPE_BONUS_GAME = "BONUS_GAME";
    std::string type;
    int32_t amount = 0;
    double weight = unset;
    bool repickable = false;
    static void describe(Describe<BonusGamePrize>&);
};

struct BonusGameStage : Record {
    int32_t minPicks = 0, maxPicks = 0, minPrizes = 0, maxPrizes = 0, maxBusts = 0;
    std::vector<Ref<const BonusGamePrize>> prizes;
    static void describe(Describe<BonusGameStage>&);
};

struct BonusGame : Record {
    int32_t maxPicks = 0, maxBusts = 0;
    std::vector<Ref<const BonusGameStage>> stages;
    static void describe(Describe<BonusGame>&);
};

}
