#pragma once
#include "machines/SlotsOutcome.h"

// The game of SlotsTemplateWaveStageBonusGameView: rows of enemies advance, and each pick brings a weapon against them.
namespace dataModel::bonus::waveStage {

struct Kill : Record {
    double amount = 0; // chips
    int32_t multiplier = 1;
    double worth() const { return multiplier > 1 ? amount * multiplier : amount; }
    static void describe(Describe<Kill>&);
};

struct PickObject : Record {
    int32_t weaponType = 0, multiplier = 1;
    std::string toText() const; // "3", "32X"; empty for an unknown weapon
    static void describe(Describe<PickObject>&);
};

struct Round : Record {
    int32_t pickAward = 0, enemiesKilled = 0, wave = 0, round = 0;
    std::vector<int32_t> enemiesBoard; // enemies by row; the first row enters before the pick
    std::vector<Ref<const Kill>> kills; // the nearest row first
    Ref<const PickObject> pick;
    int entering() const;
    static void describe(Describe<Round>&);
};

}

namespace dataModel::bonus {

struct WaveStageOutcome : BonusOutcome {
    static constexpr const char *OUTCOME_VICTORY = "VICTORY", *OUTCOME_OVERRUN = "OVERRUN";
    static constexpr int mostEnemies = 12; // in a row

    int32_t rowsDestroyed = 0, enemiesKilled = 0;
    std::vector<Ref<const waveStage::PickObject>> pickBoard; // begins with the picks of the rounds
    std::vector<Ref<const waveStage::Round>> rounds;
    double totalPayout = 0;
    std::string result;
    bool isPlayable() const;
    static void describe(Describe<WaveStageOutcome>&);
};

// The same game on a hand-built machine.
struct ZombieEscapeOutcome : WaveStageOutcome {
    static std::string pictureOf(const waveStage::PickObject&); // "shotgun", "shotgun2X"; empty for an unknown weapon
    static void describe(Describe<ZombieEscapeOutcome>&);
};

}
