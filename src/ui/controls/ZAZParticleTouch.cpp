#include "ui/controls/ZAZParticleTouch.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "viewLayout/ViewLayout.h"

namespace ui::controls {

using display::TouchPhase;

namespace {

constexpr int stillAfter = 100; // milliseconds

}

ZAZParticleTouch::ZAZParticleTouch(viewLayout::ViewLayout* layout, const std::string& style)
{
    setTouchable(false);
    if (!layout || !layout->hasStyle(style))
        return;
    for (int i = 0; i < MAX_ENABLED_TOUCHES; ++i) {
        if (Ref<DisplayObject> made = layout->instantiateStyle(style, this))
            addTrail(*made);
    }
}

void ZAZParticleTouch::addTrail(DisplayObject& made)
{
    Trail& trail = _trails[size_t(_numTrails)];
    if (auto* system = dynamic_cast<ZAZParticleSystem*>(&made)) {
        trail.systems.emplace_back(system);
    } else if (auto* container = dynamic_cast<Container*>(&made)) {
        for (int i = 0; i < container->numChildren(); ++i) {
            if (auto* child = dynamic_cast<ZAZParticleSystem*>(container->childAt(i)))
                trail.systems.emplace_back(child);
        }
    } else {
        return;
    }
    if (++_numTrails > 1)
        return;
    for (const auto& system : trail.systems)
        _offsets.push_back({system->emitterX, system->emitterY});
}

void ZAZParticleTouch::onTouchEvent(const display::TouchEvent& event)
{
    if (pause)
        return stopAll();
    const auto moved = event.touches(nullptr, TouchPhase::Moved);
    const display::Touch* pointer = moved.empty() && mouseTracking ? event.touch(nullptr, TouchPhase::Hover) : nullptr;
    if (pointer) {
        if (isEnabled())
            lead(0, pointer->position(this));
        return;
    }
    if (moved.empty())
        return stopAll();
    for (int i = 0; i < _numTrails; ++i) {
        if (size_t(i) < moved.size())
            lead(i, moved[size_t(i)]->position(this));
        else
            stop(i);
    }
}

void ZAZParticleTouch::lead(int index, Point to)
{
    Trail& trail = _trails[size_t(index)];
    const bool starts = !std::exchange(trail.isActive, true);
    for (size_t i = 0; i < trail.systems.size(); ++i) {
        ZAZParticleSystem* system = trail.systems[i].get();
        if (!system)
            continue;
        const Point offset = i < _offsets.size() ? _offsets[i] : Point();
        system->setEmitterXY(to.x / system->scaleX() + offset.x, to.y / system->scaleY() + offset.y);
        if (starts)
            system->start();
    }
    _inactivity = timeout(stillAfter, &ZAZParticleTouch::stopAll);
}

void ZAZParticleTouch::stop(int index)
{
    Trail& trail = _trails[size_t(index)];
    if (std::exchange(trail.isActive, false)) {
        for (const auto& system : trail.systems) {
            if (system)
                system->stop();
        }
    }
    _inactivity.cancel();
}

void ZAZParticleTouch::stopAll()
{
    for (int i = 0; i < _numTrails; ++i)
        stop(i);
}

}
