#pragma once
#include "base/Numbers.h"
#include "base/Object.h"
#include <string>
#include <vector>

namespace dataModel::bonus {

// The result of a bonus game. Each kind of game has its own class.
struct BonusOutcome : Record {
    double bet = unset; // payouts are multiples of it
    virtual std::string bonusOutcomeType() const;
    static void describe(Describe<BonusOutcome>&);
};

}

namespace data::betable {

// The combination that has won.
struct SlotsWinData : Record {
    static constexpr const char *LEFT = "left", *SCATTER = "scatter";
    double payout = unset;
    std::string align; // "left": in a row from the left; "scatter": anywhere
    std::vector<std::string> symbols; // left: one per reel; scatter: all symbols that count
    bool mysteryBonus = false;
    static void describe(Describe<SlotsWinData>&);
};

// The result on one line, or of a combination that doesn't depend on lines.
struct SlotsOutcome : Record {
    static constexpr const char *WIN = "win", *JACKPOT = "Jackpot";
    bool mysteryBonus = false;
    std::string outcome; // "win" or "Jackpot"; all other values mean that nothing was won
    bool hasWon() const { return outcome == WIN; }
    std::optional<std::vector<int32_t>> payline; // the line's row on every reel; nullopt for combinations without a line
    Ref<const SlotsWinData> win;
    int32_t freeSpins = 0, socialSpins = 0;
    Ref<const dataModel::bonus::BonusOutcome> bonusResult; // set if the outcome starts a bonus game
    std::string pteName; // name of the paytable entry
    int32_t index = 0; // index of the line in the machine's list
    std::vector<std::string> symbols; // on the line, or those of the combination
    double payout = 0, multiplier = 1;
    static void describe(Describe<SlotsOutcome>&);
};

}

namespace dataModel::slots {

struct SlotsWin : data::betable::SlotsOutcome {
    static void describe(Describe<SlotsWin>&);
};

struct SlotsLoss : data::betable::SlotsOutcome {
    static void describe(Describe<SlotsLoss>&);
};

// A win for a number of symbols anywhere.
struct SlotsColumnCountWin : SlotsWin {
    std::vector<std::vector<int32_t>> offsets;
    int32_t count = 0, outcomeMultiplier = 0;
    static void describe(Describe<SlotsColumnCountWin>&);
};

}
