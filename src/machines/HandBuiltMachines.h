#pragma once
#include "base/Value.h"
#include "machines/SlotMachineSpec.h"
#include "machines/SlotsOutcome.h"
#include "records/IDataModel.h"
#include "records/SlotsPlayer.h"

// What the server tells machines that are built by hand, each in its own words.
namespace dataModel::slots {

struct VorevClientState : SlotMachineState {
    Dictionary<int32_t, Dictionary<int32_t, std::string>> stuckSymbols; // by row and reel; they don't fall with the others
    static void describe(Describe<VorevClientState>&);
};

// Pearls that a diver has found in his free spins.
struct DazeveriMachineState : SlotMachineState {
    int32_t pearlCount = 0;
    static void describe(Describe<DazeveriMachineState>&);
};

// The whole town falls asleep: this outcome only says so.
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

// A burger grows with each pick. Pays are multiples of the bet.
namespace dataModel::bonus {

struct BurgerRecipe : Record {
    std::string name;
    int32_t consolationPrize = 0, totalPayout = 0;
    std::vector<std::vector<int32_t>> toppings; // for each pick: topping, its pay, and by what that is multiplied
    static void describe(Describe<BurgerRecipe>&);
};

struct BurgerBuilderOutcome : BonusOutcome {
    Ref<const BurgerRecipe> recipe;
    static void describe(Describe<BurgerBuilderOutcome>&);
};

struct ToppingPayouts : Record {
    int32_t payout = 0; // for a slice
    static void describe(Describe<ToppingPayouts>&);
};

struct ToppingPosition : Record {
    int32_t bottomPx = 0, topPx = 0; // over the layer below it, and under the one above
    int32_t containerDrop = 0; // the burger sinks by that
    static void describe(Describe<ToppingPosition>&);
};

// The layout's data on all toppings, by their numbers.
struct BurgerBuilderData : Record, IDataModel {
    std::vector<Ref<const ToppingPayouts>> toppingPayouts;
    std::vector<Ref<const ToppingPosition>> toppingPositions;
    static void describe(Describe<BurgerBuilderData>&);
};

}

// A stroll through cellars: the window shows rooms instead of symbols.
namespace dataModel::spec {

struct DungeonTile : Record {
    const std::vector<std::vector<int32_t>>& squares() const { return _squares; } // by column: 0 floor, 1 wall
    void setSquares(std::vector<std::vector<int32_t>>); // DataError unless they are as wide as high
    int32_t size() const { return int32_t(_squares.size()); }
    static void describe(Describe<DungeonTile>&);

private:
    std::vector<std::vector<int32_t>> _squares;
};

struct DungeonSlotMachineSpec : SlotMachineSpec {
    std::vector<Ref<const DungeonTile>> tiles; // of which maps are made
    double itemFrequency = 0.15, lockFrequency = 0.1; // for each square of floor, and for each gap in a wall
    int32_t windowWidth() const { return _windowWidth; } // in rooms
    void setWindowWidth(int32_t); // DataError for what fits no screen

    size_t numReels() const override { return size_t(_windowWidth); }
    std::vector<ReelSet> makeReels(util::XORShift&) const override
    {
        return {ReelSet(numReels(), Reel({}))};
    } // with nothing on them
    static void describe(Describe<DungeonSlotMachineSpec>&);

private:
    int32_t _windowWidth = 0;
};

}
