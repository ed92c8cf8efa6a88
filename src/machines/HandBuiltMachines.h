#pragma once
#include "base/Value.h"
#include "machines/SlotMachineSpec.h"
#include "machines/SlotsOutcome.h"
#include "records/IDataModel.h"
#include "records/SlotsPlayer.h"

// Records in the server's answers for machines with their own views.
namespace dataModel::slots {

struct VorevClientState : SlotMachineState {
    // by row and reel; these symbols don't fall with the others
    Dictionary<int32_t, Dictionary<int32_t, std::string>> stuckSymbols;
    static void describe(Describe<VorevClientState>&);
};

// The number of pearls found in the current free spins.
struct DazeveriMachineState : SlotMachineState {
    int32_t pearlCount = 0;
    static void describe(Describe<DazeveriMachineState>&);
};

// Marks a spin in which the whole town falls asleep. It has no data.
struct InfectedSpinOutcome : data::betable::SlotsOutcome {
    static void describe(Describe<InfectedSpinOutcome>&);
};

struct RomanGloryMachineState : SlotMachineState {
    int32_t multiplier = 0;
    static void describe(Describe<RomanGloryMachineState>&);
};

struct WildPairClientState : SlotMachineState {
    Value replacedSymbols;
    static void describe(Describe<WildPairClientState>&);
};

}

// Bonus game in which a burger grows with each pick. Payouts are multiples of the bet.
namespace dataModel::bonus {

struct BurgerRecipe : Record {
    std::string name;
    int32_t consolationPrize = 0, totalPayout = 0;
    std::vector<std::vector<int32_t>> toppings; // for each pick: topping, payout, multiplier of the payout
    static void describe(Describe<BurgerRecipe>&);
};

struct BurgerBuilderOutcome : BonusOutcome {
    Ref<const BurgerRecipe> recipe;
    static void describe(Describe<BurgerBuilderOutcome>&);
};

struct ToppingPayouts : Record {
    int32_t payout = 0; // per slice
    static void describe(Describe<ToppingPayouts>&);
};

struct ToppingPosition : Record {
    int32_t bottomPx = 0, topPx = 0; // overlap in pixels with the layer below and the layer above
    int32_t containerDrop = 0; // pixels by which the burger moves down
    static void describe(Describe<ToppingPosition>&);
};

// Data of the layout about all toppings, by their numbers.
struct BurgerBuilderData : Record, IDataModel {
    std::vector<Ref<const ToppingPayouts>> toppingPayouts;
    std::vector<Ref<const ToppingPosition>> toppingPositions;
    static void describe(Describe<BurgerBuilderData>&);
};

}

// Machine that shows a walk through cellars: the window contains rooms instead of symbols.
namespace dataModel::spec {

struct DungeonTile : Record {
    const std::vector<std::vector<int32_t>>& squares() const { return _squares; } // by column: 0 is floor, 1 is wall
    void setSquares(std::vector<std::vector<int32_t>>); // throws DataError if they aren't a square
    int32_t size() const { return int32_t(_squares.size()); }
    void copySquaresTo(DungeonTile& other) const { other._squares = _squares; }
    static void describe(Describe<DungeonTile>&);

private:
    std::vector<std::vector<int32_t>> _squares;
};

struct DungeonSlotMachineSpec : SlotMachineSpec {
    std::vector<Ref<const DungeonTile>> tiles; // maps are built from them
    double itemFrequency = 0.15, lockFrequency = 0.1; // probability per square of floor, and per wall between two
    int32_t windowWidth() const { return _windowWidth; } // in rooms
    void setWindowWidth(int32_t); // throws DataError unless it is 1 to 32

    size_t numReels() const override { return size_t(_windowWidth); }
    // One set of reels without symbols.
    std::vector<ReelSet> makeReels(util::XORShift&) const override { return {ReelSet(numReels(), Reel({}))}; }
    static void describe(Describe<DungeonSlotMachineSpec>&);

private:
    int32_t _windowWidth = 0;
};

}
