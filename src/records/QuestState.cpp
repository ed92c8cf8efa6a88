#include "records/QuestState.h"
#include "reflect/Describe.h"

namespace dataModel::quest {

void condition::ConditionState::describe(Describe<ConditionState>&) { }

void QuestState::describe(Describe<QuestState>& c)
{
    using T = QuestState;
    c.fields<&T::state, &T::lastUpdate, &T::expiration, &T::questData, &T::availableDuring>();
    c.field<&T::conditionStates>().family("dataModel.quest.condition");
}

}
