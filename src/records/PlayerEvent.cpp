#include "records/PlayerEvent.h"
#include "reflect/Describe.h"

namespace dataModel::event::playerEvents {

std::string_view PlayerEvent::eventType() const
{
    return exactClass().simpleName();
}

void PlayerEvent::describe(Describe<PlayerEvent>&) { }

}
