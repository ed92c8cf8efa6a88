#include "machines/SlotsOutcome.h"
#include "reflect/Describe.h"

std::string dataModel::bonus::BonusOutcome::bonusOutcomeType() const
{
    return std::string(exactClass().simpleName());
}

void dataModel::bonus::BonusOutcome::describe(Describe<BonusOutcome>& c)
{
    c.field<&BonusOutcome::bet>();
    c.readOnly<&BonusOutcome::bonusOutcomeType>();
}

namespace data::betable {

void SlotsWinData::describe(Describe<SlotsWinData>& c)
{
    using T = SlotsWinData;
    c.fields<&T::payout, &T::align, &T::symbols, &T::mysteryBonus>();
}

void SlotsOutcome::describe(Describe<SlotsOutcome>& c)
{
    using T = SlotsOutcome;
    c.fields<&T::mysteryBonus, &T::outcome, &T::payline, &T::win, &T::freeSpins, &T::socialSpins, &T::pteName, &T::index,
        &T::symbols, &T::payout, &T::multiplier>();
    c.field<&T::bonusResult>().family("dataModel.bonus");
}

}

namespace dataModel::slots {

void SlotsWin::describe(Describe<SlotsWin>& c)
{
    c.base<data::betable::SlotsOutcome>();
}

void SlotsLoss::describe(Describe<SlotsLoss>& c)
{
    c.base<data::betable::SlotsOutcome>();
}

void SlotsColumnCountWin::describe(Describe<SlotsColumnCountWin>& c)
{
    using T = SlotsColumnCountWin;
    c.base<SlotsWin>();
    c.fields<&T::offsets, &T::count, &T::outcomeMultiplier>();
}

}
