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

bool PickBonusGameOutcome::isPlayable() const
{
    const auto isWhole = [](const auto& stage) {
        return stage && std::ranges::count(stage->picks, nullptr) == 0 && std::ranges::count(stage->choices, nullptr) == 0;
    };
    return !stages.empty() && std::ranges::all_of(stages, isWhole) && !stages[0]->picks.empty();
}

void PickBonusGameOutcome::describe(Describe<PickBonusGameOutcome>& c)
{
    c.base<BonusOutcome>();
    c.alias(PickBonusGameOutcome::TYPE);
    c.field<&PickBonusGameOutcome::stages>();
}

}

namespace dataModel::slots {

double PickStage::threshold() const
{
    std::optional<double> lowest;
    for (const auto& [total, prize] : payoutPrizes)
        lowest = std::min(lowest.value_or(std::numeric_limits<double>::max()), std::trunc(std::strtod(total.c_str(), nullptr)));
    return lowest.value_or(0);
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

namespace dataModel::spec {

void BonusGamePrize::describe(Describe<BonusGamePrize>& c)
{
    using T = BonusGamePrize;
    c.fields<&T::type, &T::amount, &T::weight, &T::repickable>();
}

void BonusGameStage::describe(Describe<BonusGameStage>& c)
{
    using T = BonusGameStage;
    c.fields<&T::minPicks, &T::maxPicks, &T::minPrizes, &T::maxPrizes, &T::maxBusts, &T::prizes>();
}

void BonusGame::describe(Describe<BonusGame>& c)
{
    using T = BonusGame;
    c.fields<&T::maxPicks, &T::maxBusts, &T::stages>();
}

}
