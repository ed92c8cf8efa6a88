#include "ui/controls/ZAZParticleSystem.h"
#include "display/Container.h"
#include "reflect/Describe.h"

namespace ui::controls {

void ZAZParticleSystem::start(double seconds)
{
    if (!hasPictures()) {
        autoStart = true;
        return;
    }
    _isStarted = true;
    _manager.chooseAgain(*this);
    if (processes::BaseProcessManager* manager = _manager.get())
        manager->clock().add(*this);
    ParticleSystem::start(isSet(seconds) ? seconds : duration > 0 ? duration : endless);
    if (prePopulate)
        advanceTime(lifespan);
}

void ZAZParticleSystem::picturesChanged()
{
    if (hasPictures() && autoStart && !_isStarted)
        start();
}

void ZAZParticleSystem::setX(double x)
{
    ParticleSystem::setX(moveEmitter ? 0 : x);
    if (moveEmitter)
        emitterX = x;
}

void ZAZParticleSystem::setY(double y)
{
    ParticleSystem::setY(moveEmitter ? 0 : y);
    if (moveEmitter)
        emitterY = y;
}

void ZAZParticleSystem::setProcessManagerName(const std::string& name)
{
    const bool hadOne = _manager.get();
    if (_manager.choose(name, *this) && hadOne)
        stop();
}

void ZAZParticleSystem::advanceTime(double seconds)
{
    const bool isOver = !_isStarted || (emissionTimeLeft() <= 0 && numParticles() == 0);
    if (oneShot && isOver)
        dispose();
    else if (isSeen())
        ParticleSystem::advanceTime(seconds);
}

bool ZAZParticleSystem::isSeen() const
{
    const DisplayObject* node = this;
    while (node && node->visible() && node->alpha() > 0)
        node = node->parent();
    return !node;
}

ZAZParticleSystem::Started ZAZParticleSystem::startAnimation(const std::string&, const Callback<>& onComplete)
{
    if (onComplete)
        on(display::EventType::Complete, Bound<Callback<>>{onComplete, onComplete.era()});
    start();
    return Started::Yes;
}

void ZAZParticleSystem::describe(Describe<ZAZParticleSystem>& c)
{
    using T = ZAZParticleSystem;
    c.base<ParticleSystem>();
    c.fields<&T::duration, &T::oneShot, &T::autoStart, &T::prePopulate, &T::moveEmitter>();
    c.property<&T::processManagerName, &T::setProcessManagerName>();
    c.readOnly<&T::numParticles>();
    c.operation("start", [](T& system, const Value& seconds) { system.start(seconds.isNone() ? unset : seconds.toNumber()); });
}

}
