#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "base/Error.h"
#include "reflect/Describe.h"
#include "view/BaseView.h"

namespace ui::controls {

using display::EventType;

AnimatedDisplayObjectContainer::AnimatedDisplayObjectContainer()
{
    listen(*this, EventType::AddedToStage, &AnimatedDisplayObjectContainer::enter);
    listen(*this, EventType::RemovedFromStage, [this] { stop(); });
}

void AnimatedDisplayObjectContainer::setAnimation(const Value& section)
{
    if (section == _section)
        return;
    stop();
    _section = section;
    _animations.clear();
    _first.clear();
    for (const auto& [key, definition] : section.entries()) {
        const std::string name{std::string_view(key)};
        _animations[name] = make<animations::AnimationTween>(definition);
        if (_first.empty())
            _first = name;
    }
}

void AnimatedDisplayObjectContainer::enter()
{
    if (!startPlaying.empty())
        afterFrames(3, [this] { play(startPlaying); });
}

std::vector<std::string> AnimatedDisplayObjectContainer::animationNames() const
{
    std::vector<std::string> names;
    for (const auto& [name, animation] : _animations)
        names.push_back(name);
    return names;
}

Object* AnimatedDisplayObjectContainer::findTarget(const std::string& name)
{
    if (name.empty())
        return this;
    if (Object* own = view::BaseView::findChildByNameR(name, *this))
        return own;
    view::BaseView* view = view::BaseView::getViewForControl(this);
    if (Object* other = view ? view->layout().getControlNoWarn(name) : nullptr)
        return other;
    throw Error("ADOC named '" + this->name() + "' could not find a child or other control named '" + name + "'");
}

void AnimatedDisplayObjectContainer::play(std::string_view name, bool stopCurrent, Callback<> onComplete)
{
    if (!stage() || (name.empty() && _first.empty()))
        return;
    const std::string wanted(name.empty() ? _first : name);
    if (auto running = _playing.find(wanted); running != _playing.end()) {
        running->second->kill();
        _playing.erase(running);
    }
    if (stopCurrent)
        stop();
    const auto found = _animations.find(wanted);
    if (found == _animations.end())
        throw Error("No animation named " + wanted + " found in " + this->name());
    Ref<Animation> animation = found->second->createTween([this](const std::string& target) { return findTarget(target); });
    if (!animation)
        return;
    _playing[wanted] = animation;
    animation->onComplete = bind([this, onComplete = std::move(onComplete)](Animation&) {
        if (onComplete)
            onComplete();
        else
            dispatch(EventType::Complete);
    });
}

void AnimatedDisplayObjectContainer::stop(std::string_view name)
{
    const auto playing = name.empty() ? std::exchange(_playing, {}) : decltype(_playing)();
    for (const auto& [each, animation] : playing)
        animation->complete();
    if (auto found = _playing.find(name); found != _playing.end()) {
        const Ref<Animation> animation = found->second;
        _playing.erase(found);
        animation->complete();
    }
}

bool AnimatedDisplayObjectContainer::isPlaying(std::string_view name) const
{
    return name.empty() ? !_playing.empty() : _playing.contains(name);
}

void AnimatedDisplayObjectContainer::disposing()
{
    stop();
    Control::disposing();
}

void AnimatedDisplayObjectContainer::describe(Describe<AnimatedDisplayObjectContainer>& c)
{
    using T = AnimatedDisplayObjectContainer;
    c.base<kit::Control>();
    c.property<&T::animation, &T::setAnimation>();
    c.fields<&T::startPlaying>();
    c.operation<&T::play>();
    c.operation<&T::stop>();
}

}
