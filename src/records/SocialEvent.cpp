#include "records/SocialEvent.h"
#include "reflect/Describe.h"

namespace dataModel::event::socialEvents {

std::string_view SocialEvent::eventType() const
{
    return exactClass().simpleName();
}

void SocialEvent::describe(Describe<SocialEvent>& c)
{
    c.fields<&SocialEvent::sender, &SocialEvent::time>();
}

}
