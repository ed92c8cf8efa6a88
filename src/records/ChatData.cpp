#include "records/ChatData.h"
#include "reflect/Describe.h"

void dataModel::ChatData::describe(Describe<ChatData>& c)
{
    using T = ChatData;
    c.fields<&T::playerIconUrl, &T::playerName, &T::timestamp, &T::message, &T::emoji, &T::senderId, &T::isPlayer>();
}
