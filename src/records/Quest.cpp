#include "records/Quest.h"
#include "base/Numbers.h"
#include "records/HouseSuit.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"

namespace dataModel::quest {

void condition::Condition::describe(Describe<Condition>& c)
{
    c.field<&Condition::taskDescription>();
    for (const char* kind : {"AlwaysUnmetCondition", "AtCityCondition", "AtMaxCityCondition", "AtThemeCondition"})
        c.alias(kind);
}

void condition::QuestCompleteCondition::describe(Describe<QuestCompleteCondition>& c)
{
    c.base<Condition>();
    c.field<&QuestCompleteCondition::questId>();
}

void condition::NumericCondition::describe(Describe<NumericCondition>& c)
{
    c.base<Condition>();
    c.field<&NumericCondition::target>();
    for (const char* kind : {"ChipCondition", "ConstantCondition", "InvitedCondition", "CounterCondition", "ElapsedTimeCondition",
             "DaysSinceLastPurchaseCondition", "FriendsAtTableCondition", "PlayerLevelCondition", "PlayerXpCondition"})
        c.alias(kind);
}

void condition::InventoryCondition::describe(Describe<InventoryCondition>& c)
{
    c.base<NumericCondition>();
    c.fields<&InventoryCondition::itemType, &InventoryCondition::itemId>();
}

void QuestPhase::describe(Describe<QuestPhase>& c)
{
    c.fields<&QuestPhase::title, &QuestPhase::subtitle>();
    c.field<&QuestPhase::conditions>().family("dataModel.quest.condition");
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
    c.fields<&T::name, &T::description, &T::repeatable, &T::rewardImmediately, &T::achievement, &T::feedShare, &T::unlockPop,
        &T::randomFriendPix, &T::complete, &T::iconUrl, &T::iconLHRUrl, &T::iconCompleteUrl, &T::travelNow, &T::feedId,
        &T::gameId, &T::category, &T::priority>();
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
