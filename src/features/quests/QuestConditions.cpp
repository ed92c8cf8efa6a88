#include "quests/QuestConditions.h"
#include "reflect/Describe.h"

namespace dataModel::quest::condition {

void AtCityCondition::describe(Describe<AtCityCondition>& c)
{
    c.base<Condition>();
    c.field<&AtCityCondition::themeId>();
}

void AtThemeCondition::describe(Describe<AtThemeCondition>& c)
{
    c.base<Condition>();
    c.field<&AtThemeCondition::target>();
}

void CounterCondition::describe(Describe<CounterCondition>& c)
{
    c.base<NumericCondition>();
    c.field<&CounterCondition::counter>();
}

void ElapsedTimeCondition::describe(Describe<ElapsedTimeCondition>& c)
{
    c.base<NumericCondition>();
    c.field<&ElapsedTimeCondition::initial>();
}

void QuestCompleteConditionState::describe(Describe<QuestCompleteConditionState>& c)
{
    c.base<ConditionState>();
    c.field<&QuestCompleteConditionState::questId>();
}

}
