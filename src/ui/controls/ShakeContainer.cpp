#include "ui/controls/ShakeContainer.h"
#include "reflect/Describe.h"

namespace ui::controls {

ShakeContainer::ShakeContainer()
{
    static int number = 0;
    _miniProcessManager = processes::ProcessManager::instance().createMiniProcessManager(
        "ui.controls::ShakeContainer" + std::to_string(++number));
}

void ShakeContainer::disposing()
{
    stopShake();
    _miniProcessManager->dispose();
    LayoutGroup::disposing();
}

void ShakeContainer::shakeScreen(double magnitude, double violence, double timeToShake)
{
    _shaker.intialize(*this, magnitude, violence);
    _miniProcessManager->clock().add(_shaker);
    _stop = _miniProcessManager->clock().after(timeToShake, bind(&ShakeContainer::stopShake));
}

void ShakeContainer::stopShake()
{
    _stop.cancel();
    _miniProcessManager->clock().remove(_shaker);
    _shaker.reset();
}

void ShakeContainer::describe(Describe<ShakeContainer>& c)
{
    c.base<LayoutGroup>();
    c.operation<&ShakeContainer::shakeScreen>();
    c.operation<&ShakeContainer::stopShake>();
}

}
