#include "machines/PickBonus.h"
#include "reflect/Describe.h"
#include <cstdlib>

namespace dataModel::bonus {

void PickGamePrize::setAmount(double amount)
{
    _amount = amount;
    if (!isSet(_origAmount))
        _origAmount = amount;
}

Ref<const PickGamePrize> PickGamePrize::times(double factor) const
{
    auto prize = make<PickGamePrize>();
    prize->type = type;
    prize->_amount = _amount * factor;
    prize->_origAmount = _origAmount;
    prize->amount2 = amount2;
    prize->attributes = attributes;
    prize->subtotal = subtotal;
    return prize;
}

void PickGamePrize::describe(Describe<PickGamePrize>& c)
{
    using T = PickGamePrize;
    c.fields<&T::type, &T::amount2, &T::attributes, &T::subtotal>();
    c.property<&T::amount, &T::setAmount>();
    c.readOnly<&T::origAmount>();
}

void PickStageOutcome::describe(Describe<PickStageOutcome>& c)
{
    using T = PickStageOutcome;
    c.fields<&T::initialPicks, &T::picks, &T::choices>();
}

void PickBonusGameOutcome::describe(Describe<PickBonusGameOutcome>& c)
{
    c.base<BonusOutcome>();
    c.alias("PickBonusResult");
    c.field<&PickBonusGameOutcome::stages>();
}

}

namespace dataModel::slots {

double PickStage::threshold() const
{
    return payoutPrizes.isEmpty() ? 0 : std::trunc(std::strtod(payoutPrizes.begin()->key.c_str(), nullptr));
}

void PickStage::describe(Describe<PickStage>& c)
{
    using T = PickStage;
    c.fields<&T::minPicks, &T::maxPicks, &T::minPrizes, &T::maxBusts, &T::prizes, &T::selectionCounts, &T::autoAdvance>();
    c.field<&T::payoutPrizes>().family("dataModel.bonus").elseDeclared();
}

void PickBonusGame::describe(Describe<PickBonusGame>& c)
{
    using T = PickBonusGame;
    c.base<Bonus>();
    c.fields<&T::minPicks, &T::maxPicks, &T::maxBusts, &T::revealOnStage, &T::stages>();
    c.property<&T::bonusGameClass, &T::setFirst<&T::_bonusGameClass>>();
    c.property<&T::bonusGameLayout, &T::setFirst<&T::_bonusGameLayout>>();
}

}
