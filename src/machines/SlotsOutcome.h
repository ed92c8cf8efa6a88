#pragma once
#include "base/Numbers.h"
#include "base/Object.h"
#include <string>
#include <vector>

namespace dataModel::bonus {

// What a bonus game brings; each kind of game has a class of its own.
struct BonusOutcome : Record {
    double bet = unset; // on which it pays
    static void describe(Describe<BonusOutcome>&);
};

}

namespace data::betable {

// What matched.
struct SlotsWinData : Record {
    static constexpr const char *LEFT = "left", *SCATTER = "scatter";
    double payout = unset;
    std::string align; // "left": so many reels from the left; "scatter": anywhere
    std::vector<std::string> symbols; // left: on each of those reels; scatter: all that count
    bool mysteryBonus = false;
    static void describe(Describe<SlotsWinData>&);
};

// One line of a spin, or one combination beside the lines.
struct SlotsOutcome : Record {
    static constexpr const char *WIN = "win", *JACKPOT = "Jackpot";
    bool mysteryBonus = false;
    std::string outcome; // "win", "Jackpot"; anything else has not won
    bool hasWon() const { return outcome == WIN; }
    std::optional<std::vector<int32_t>> payline; // its row on every reel; none beside the lines
    Ref<const SlotsWinData> win;
    int32_t freeSpins = 0, socialSpins = 0;
    Ref<const dataModel::bonus::BonusOutcome> bonusResult; // it starts a bonus game
    std::string pteName; // the paytable's entry
    int32_t index = 0; // the line's place in the machine's list
    std::vector<std::string> symbols; // along the line, or those that matched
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

// So many symbols anywhere.
struct SlotsColumnCountWin : SlotsWin {
    std::vector<std::vector<int32_t>> offsets;
    int32_t count = 0, outcomeMultiplier = 0;
    static void describe(Describe<SlotsColumnCountWin>&);
};

}
