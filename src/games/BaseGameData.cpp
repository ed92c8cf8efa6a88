#include "games/BaseGameData.h"
#include "reflect/Describe.h"

namespace dataModel {

void BaseGameData::describe(Describe<BaseGameData>& c)
{
    using T = BaseGameData;
    c.fields<&T::id, &T::revision, &T::status, &T::state, &T::serverTime, &T::lastSocialEventTime>();
    c.field<&T::actions>().family("dataModel.action").typedBy("type");
    c.field<&T::events>().family("dataModel.event.socialEvents").typedBy("type");
}

}
