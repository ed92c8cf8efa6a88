#include "records/Quest.h"
#include "base/Numbers.h"
#include "records/HouseSuit.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"

namespace dataModel::quest {

std::string_view condition::Condition::conditionType() const
{
    return exactClass().simpleName();
}

void condition::Condition::describe(Describe<Condition>& c)
{
    c.field<&Condition::taskDescription>();
}

void condition::QuestCompleteCondition::describe(Describe<QuestCompleteCondition>& c)
{
    c.base<Condition>();
    c.field<&QuestCompleteCondition::questId>();
}

void condition::NumericCondition::describe(Describe<NumericCondition>& c)
{
    c.base<Condition>();
    c.fields<&NumericCondition::target, &NumericCondition::op, &NumericCondition::instantaneous>();
}

bool condition::NumericCondition::test(double value) const
{
    return op == Operator::GE ? value >= target
        : op == Operator::GT  ? value > target
        : op == Operator::LE  ? value <= target
        : op == Operator::LT  ? value < target
                              : op == Operator::EQ && value == target;
}

void condition::InventoryCondition::describe(Describe<InventoryCondition>& c)
{
    c.base<NumericCondition>();
    c.fields<&InventoryCondition::itemType, &InventoryCondition::itemId>();
}

void rewards::Rewards::describe(Describe<Rewards>&) { }

void rewards::ChipReward::describe(Describe<ChipReward>& c)
{
    c.base<Rewards>();
    c.fields<&ChipReward::minAmount, &ChipReward::maxAmount, &ChipReward::chance>();
    for (const char* kind : {"XpReward", "A2URequestRewardInviter"})
        c.alias(kind);
}

void rewards::ScaledBetChipReward::describe(Describe<ScaledBetChipReward>& c)
{
    c.base<Rewards>();
    c.fields<&ScaledBetChipReward::chance, &ScaledBetChipReward::betScale>();
}

void rewards::InventoryUseAllReward::describe(Describe<InventoryUseAllReward>& c)
{
    c.base<Rewards>();
    c.fields<&InventoryUseAllReward::itemType, &InventoryUseAllReward::itemId>();
}

void rewards::MysteryBoxReward::describe(Describe<MysteryBoxReward>& c)
{
    using T = MysteryBoxReward;
    c.base<InventoryUseAllReward>();
    c.fields<&T::bonusChance, &T::numKeys, &T::baseScale>();
}

void QuestPhase::describe(Describe<QuestPhase>& c)
{
    c.fields<&QuestPhase::title, &QuestPhase::subtitle>();
    c.field<&QuestPhase::conditions>().family("dataModel.quest.condition");
    c.field<&QuestPhase::rewards>().family("dataModel.quest.rewards");
}

}

namespace dataModel::spec {

Ref<const Quest> Quest::find(model::IGameSpecs& specs, int32_t id)
{
    if (auto quest = specs.getSpec<Quest>(id))
        return quest;
    return specs.getSpec<MysteryBoxQuest>(id);
}

int32_t Quest::feedTarget() const
{
    double target = 0;
    for (const auto& [key, condition] : complete->conditions)
        target = condition->targetValue();
    return toInt32(target);
}

void Quest::describe(Describe<Quest>& c)
{
    using T = Quest;
    c.base<BaseSpec>();
    c.fields<&T::toolTip, &T::enabled, &T::daily, &T::headLess, &T::availableDuring, &T::validMinutes, &T::unlock,
        &T::travelNowTextColor, &T::codeName>();
    c.fields<&T::name, &T::description, &T::repeatable, &T::rewardImmediately, &T::achievement, &T::feedShare, &T::unlockPop,
        &T::randomFriendPix, &T::iconUrl, &T::iconLHRUrl, &T::iconCompleteUrl, &T::travelNow, &T::feedId, &T::gameId,
        &T::category, &T::priority>();
    c.property(
        "complete", [](const T& quest) { return quest.complete; },
        [](T& quest, Ref<const quest::QuestPhase> phase) {
            if (phase) // there always is one
                quest.complete = std::move(phase);
        });
}

void MysteryBoxQuest::describe(Describe<MysteryBoxQuest>& c)
{
    c.base<Quest>();
    c.field<&MysteryBoxQuest::houseSuit>();
}

void KeyPrice::describe(Describe<KeyPrice>& c)
{
    c.base<quest::QuestContext>();
    c.field<&KeyPrice::keyPrice>();
}

void MysteryBoxData::describe(Describe<MysteryBoxData>& c)
{
    c.base<KeyPrice>();
    c.field<&MysteryBoxData::beatType>();
}

std::string MysteryBoxKey::name() const
{
    return "Key: " + HouseSuit::friendlyName(suit);
}

void MysteryBoxKey::describe(Describe<MysteryBoxKey>& c)
{
    c.base<BaseSpec>();
    c.field<&MysteryBoxKey::suit>();
}

void MysteryBox2Key::describe(Describe<MysteryBox2Key>& c)
{
    c.base<BaseSpec>();
}

}
