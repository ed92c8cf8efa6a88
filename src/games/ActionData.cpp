#include "games/ActionData.h"
#include "core/StringUtil.h"
#include "reflect/Describe.h"

namespace dataModel::action {

std::string ActionData::action() const
{
    return std::string(exactClass().simpleName()) + " r" + std::to_string(revision) + " ";
}

std::string ActionData::text() const
{
    return action() + "(" + util::StringUtil::lowerCase(params()) + ")";
}

void ActionData::describe(Describe<ActionData>& c)
{
    using T = ActionData;
    c.fields<&T::timestamp, &T::revision, &T::round>();
}

}
