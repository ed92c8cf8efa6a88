#include "animations/BaseAnimation.h"
#include "base/Log.h"
#include "core/ProcessManager.h"
#include "reflect/Describe.h"

namespace animations {

namespace {

std::vector<Weak<Animation>> free; // running timelines without a process manager

}

void BaseAnimation::begin(Callback<> onComplete, processes::BaseProcessManager* manager)
{
    kill();
    _timelines.clear();
    _onComplete = std::move(onComplete);
    _processManager = manager;
    if (isEquipped())
        build();
    else { // nothing to animate: call onComplete anyway
        log(Level::WARNING, exactClass().name() + " was not given what it moves");
        mainTimeline();
    }
    _processManager = nullptr;
}

Timeline& BaseAnimation::timeline(double delay)
{
    _timelines.push_back(Timeline::make({.delay = delay}));
    if (isTracked())
        trackTween(_timelines.back());
    return *_timelines.back();
}

Timeline& BaseAnimation::mainTimeline(double delay)
{
    Timeline& made = timeline(delay);
    if (_onComplete)
        made.onComplete = Bound<Callback<>>{_onComplete, _onComplete.era()};
    return made;
}

void BaseAnimation::trackTween(const Ref<Animation>& timeline)
{
    if (_processManager) {
        _processManager->tweens.addUntracked(timeline);
        return;
    }
    std::erase_if(free, [](const Weak<Animation>& each) { return !each; });
    free.emplace_back(timeline);
}

void BaseAnimation::killAllTimelines()
{
    for (const Weak<Animation>& each : std::exchange(free, {})) {
        if (each)
            each->kill();
    }
}

void BaseAnimation::play()
{
    for (const Ref<Timeline>& each : _timelines)
        each->play();
}

void BaseAnimation::stop()
{
    for (const Ref<Timeline>& each : _timelines)
        each->pause();
}

void BaseAnimation::restart(bool includeDelay)
{
    for (const Ref<Timeline>& each : _timelines)
        each->restart(includeDelay);
}

void BaseAnimation::complete(Animation::Events events)
{
    for (const Ref<Timeline>& each : std::vector(_timelines))
        each->complete(events);
}

void BaseAnimation::kill()
{
    for (const Ref<Timeline>& each : _timelines)
        each->kill();
}

Ref<Tween> BaseAnimation::step(
    display::DisplayObject& object, double seconds, std::vector<Change> changes, Ease ease, Then then, double delay)
{
    return Tween::to(object, seconds, std::move(changes), {.delay = delay, .ease = ease, .onComplete = std::move(then)});
}

Value BaseAnimation::by(double distance)
{
    return (distance < 0 ? "-=" : "+=") + Value(std::abs(distance)).toText();
}

void BaseAnimation::describe(Describe<BaseAnimation>& c)
{
    c.fields<&BaseAnimation::duration>();
}

}
