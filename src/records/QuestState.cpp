#include "records/QuestState.h"
#include "reflect/Describe.h"

namespace dataModel::quest {

std::string_view condition::ConditionState::conditionStateType() const
{
    return exactClass().simpleName();
}

void condition::ConditionState::describe(Describe<ConditionState>& c)
{
    c.fields<&ConditionState::target, &ConditionState::met>();
}

void condition::NumericConditionState::describe(Describe<NumericConditionState>& c)
{
    c.base<ConditionState>();
    c.fields<&NumericConditionState::initial, &NumericConditionState::value>();
}

void condition::ElapsedTimeConditionState::describe(Describe<ElapsedTimeConditionState>& c)
{
    c.base<NumericConditionState>();
}

void QuestContext::describe(Describe<QuestContext>&) { }

void QuestState::describe(Describe<QuestState>& c)
{
    using T = QuestState;
    c.fields<&T::state, &T::lastUpdate, &T::expiration, &T::availableDuring>();
    c.field<&T::questData>().family("dataModel.spec");
    c.field<&T::conditionStates>().family("dataModel.quest.condition");
}

}
