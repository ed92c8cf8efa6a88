#include "machines/Payouts.h"
#include "reflect/Describe.h"

namespace dataModel::slots {

std::vector<double> WageConditionalMoneyPayout::getMoneyPayouts() const
{
    std::vector<double> amounts;
    for (const auto& [wager, amount] : wagerAmounts)
        amounts.push_back(amount);
    return amounts;
}

std::vector<double> MultiPayout::getMoneyPayouts() const
{
    std::vector<double> amounts;
    for (const auto& payout : payouts) {
        const auto more = payout->getMoneyPayouts();
        amounts.insert(amounts.end(), more.begin(), more.end());
    }
    return amounts;
}

void Payout::describe(Describe<Payout>&) { }

void MoneyPayout::describe(Describe<MoneyPayout>& c)
{
    c.base<Payout>();
    c.field<&MoneyPayout::amount>();
}

void WageConditionalMoneyPayout::describe(Describe<WageConditionalMoneyPayout>& c)
{
    c.base<Payout>();
    c.field<&WageConditionalMoneyPayout::wagerAmounts>();
}

void FreeSpinPayout::describe(Describe<FreeSpinPayout>& c)
{
    c.base<Payout>();
    c.alias("WeightedFreeSpinPayout"); // the server decides the number of spins
    c.field<&FreeSpinPayout::spins>();
}

void SocialSpinPayout::describe(Describe<SocialSpinPayout>& c)
{
    c.base<Payout>();
    c.field<&SocialSpinPayout::spins>();
}

void MultiplierPayout::describe(Describe<MultiplierPayout>& c)
{
    c.base<Payout>();
    c.field<&MultiplierPayout::multiplier>();
}

void ProgressiveJackpotPayout::describe(Describe<ProgressiveJackpotPayout>& c)
{
    c.base<Payout>();
}

void Bonus::describe(Describe<Bonus>& c)
{
    c.base<Payout>();
    for (const char* game : {"BlockBonus", "BurgerBuilderBonus", "CollectionBonusGame", "WaveStageBonus",
             "ZombieEscapeBonus"}) // they need no data here: their results contain everything
        c.alias(game);
}

void CollectibleOnChancePayout::describe(Describe<CollectibleOnChancePayout>& c)
{
    c.base<Payout>();
    c.fields<&CollectibleOnChancePayout::chanceToHit, &CollectibleOnChancePayout::rewardSetSpecId>();
}

void MultiPayout::describe(Describe<MultiPayout>& c)
{
    c.base<Payout>();
    c.field<&MultiPayout::payouts>().family("dataModel.slots");
}

}
