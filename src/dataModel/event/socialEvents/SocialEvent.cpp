#include "dataModel/event/socialEvents/SocialEvent.h"
#include "reflect/Describe.h"

namespace dataModel::event::socialEvents {

void SocialEvent::describe(Describe<SocialEvent>& c)
{
    using T = SocialEvent;
    c.fields<&T::time>();
}

}
