#include "machines/HandBuiltMachines.h"
#include "base/Error.h"
#include "reflect/Describe.h"
#include <algorithm>

namespace dataModel::slots {

void VorevClientState::describe(Describe<VorevClientState>& c)
{
    c.base<SlotMachineState>();
    c.field<&VorevClientState::stuckSymbols>();
}

void DazeveriMachineState::describe(Describe<DazeveriMachineState>& c)
{
    c.base<SlotMachineState>();
    c.field<&DazeveriMachineState::pearlCount>();
}

void InfectedSpinOutcome::describe(Describe<InfectedSpinOutcome>& c)
{
    c.base<data::betable::SlotsOutcome>();
}

void RomanGloryMachineState::describe(Describe<RomanGloryMachineState>& c)
{
    c.base<SlotMachineState>();
    c.field<&RomanGloryMachineState::multiplier>();
}

void WildPairClientState::describe(Describe<WildPairClientState>& c)
{
    c.base<SlotMachineState>();
    c.field<&WildPairClientState::replacedSymbols>();
}

}

namespace dataModel::bonus {

void BurgerRecipe::describe(Describe<BurgerRecipe>& c)
{
    using T = BurgerRecipe;
    c.fields<&T::name, &T::consolationPrize, &T::totalPayout, &T::toppings>();
}

void BurgerBuilderOutcome::describe(Describe<BurgerBuilderOutcome>& c)
{
    c.base<BonusOutcome>();
    c.field<&BurgerBuilderOutcome::recipe>();
}

void ToppingPayouts::describe(Describe<ToppingPayouts>& c)
{
    c.field<&ToppingPayouts::payout>();
}

void ToppingPosition::describe(Describe<ToppingPosition>& c)
{
    using T = ToppingPosition;
    c.fields<&T::bottomPx, &T::topPx, &T::containerDrop>();
}

void BurgerBuilderData::describe(Describe<BurgerBuilderData>& c)
{
    using T = BurgerBuilderData;
    c.fields<&T::toppingPayouts, &T::toppingPositions>();
}

}

namespace dataModel::spec {

void DungeonTile::setSquares(std::vector<std::vector<int32_t>> squares)
{
    if (std::ranges::any_of(squares, [&](const auto& column) { return column.size() != squares.size(); }))
        throw DataError("a room is as wide as it is high");
    _squares = std::move(squares);
}

void DungeonTile::describe(Describe<DungeonTile>& c)
{
    c.property<&DungeonTile::squares, &DungeonTile::setSquares>();
}

void DungeonSlotMachineSpec::setWindowWidth(int32_t width)
{
    if (width < 1 || width > 32)
        throw DataError("a window is 1 to 32 rooms wide", width);
    _windowWidth = width;
}

void DungeonSlotMachineSpec::describe(Describe<DungeonSlotMachineSpec>& c)
{
    using T = DungeonSlotMachineSpec;
    c.base<SlotMachineSpec>();
    c.fields<&T::tiles, &T::itemFrequency, &T::lockFrequency>();
    c.property<&T::windowWidth, &T::setWindowWidth>();
}

}
