#include "model/QuestModel.h"
#include "model/LoginModel.h"
#include "reflect/Describe.h"

namespace model {

void QuestModel::postConstruct()
{
    listen(_login->onPlayerReplaced, [this] { quests.reset(); });
}

void QuestModel::describe(Describe<QuestModel>& c)
{
    c.field<&QuestModel::quests>();
}

}
