#include "accounts/QuestModel.h"
#include "reflect/Describe.h"
#include "server/LoginModel.h"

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
