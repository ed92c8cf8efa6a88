#include "animations/ManagerChoice.h"
#include "animations/AnimationUtil.h"

namespace animations {

std::string ManagerChoice::name() const
{
    auto* mini = dynamic_cast<processes::MiniProcessManager*>(_manager.get());
    return mini ? mini->id() : std::string();
}

bool ManagerChoice::choose(const std::string& name, display::DisplayObject& control)
{
    _wanted = name;
    processes::BaseProcessManager* found = name.empty() ? nullptr : AnimationUtil::getProcessManager(name, &control);
    if (_manager == found)
        return false;
    _manager = found;
    return true;
}

}
