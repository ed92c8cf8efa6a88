#include "machines/HandBuiltMachines.h"
#include "reflect/Describe.h"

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
