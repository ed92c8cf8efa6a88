#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "animations/AnimationUtil.h"
#include "base/Error.h"
#include "base/Log.h"
#include "display/Touch.h"
#include "reflect/Describe.h"
#include "view/BaseView.h"

namespace ui::controls {

using animations::AnimationUtil;
using display::DisplayObject;
using display::EventType;

namespace {

uint32_t instances = 0;

}

AnimatedDisplayObjectContainer::AnimatedDisplayObjectContainer()
    : _instanceId(++instances)
{
    listen(*this, EventType::AddedToStage, &AnimatedDisplayObjectContainer::enter);
    listen(*this, EventType::RemovedFromStage, [this] { stop(); });
}

void AnimatedDisplayObjectContainer::disposing()
{
    stop();
    _kept.clear(); // what they call at the end may hold this container
    _manager.reset();
    _triggers.close();
    Control::disposing();
}

void AnimatedDisplayObjectContainer::enter()
{
    view::BaseView* view = view::BaseView::getViewForControl(this);
    if (_view != view) {
        _view = view;
        registerTriggers();
    }
    for (const auto& [name, animation] : _kept)
        animation->invalidate(); // its controls may have moved
    if (!_animations.isInitialized() && !_section.isNone())
        guard([&] { _animations.initialize(_section, *this); });
    _manager.chooseAgain(*this);
    if (!_manager.get())
        _manager.choose(processes::ProcessManager::instance());
    if (!startPlaying.empty())
        _start = _manager.get()->clock().afterFrames(3, bind([this, name = startPlaying] { play(name); }));
}

// The layout sets it twice: before the view is known, and after all controls are placed.
void AnimatedDisplayObjectContainer::setAnimation(const Value& section)
{
    const bool isOther = section != _section;
    _section = section;
    if (isOther) {
        stop();
        _kept.clear();
    }
    if (!_view)
        return;
    _animations.clear();
    _whens.clear();
    for (const auto& [name, definition] : section.entries()) {
        if (const Value& when = definition["when"]; !when.isNone())
            _whens.emplace_back(std::string_view(name), when.toText());
    }
    guard([&] { _animations.initialize(section, _view->layout()); });
    registerTriggers();
}

// An invalid animation must not keep the rest of the layout from appearing.
template <class F> void AnimatedDisplayObjectContainer::guard(F function) const
{
    try {
        function();
    } catch (...) {
        report(std::current_exception(), "the animations of " + name());
    }
}

// Triggers

void AnimatedDisplayObjectContainer::setWhen(const std::string& when)
{
    _when = when;
    registerTriggers();
}

void AnimatedDisplayObjectContainer::registerTriggers()
{
    _triggers.clear();
    _touched.clear();
    if (!_view)
        return;
    for (const auto& [name, when] : _whens)
        guard([&, &name = name, &when = when] { registerTrigger(name, when); });
}

void AnimatedDisplayObjectContainer::registerTrigger(const std::string& name, const std::string& when)
{
    const size_t touch = when.find(".touch");
    if (touch == when.npos || touch == 0) {
        const Ref<const animations::AnimationData> animation = _animations.getAnimation(name);
        const bool stopsCurrent = !animation || animation->stopCurrent();
        _view->layout().addContextTrigger(when, _triggers.bind([this, name, stopsCurrent] { play(name, stopsCurrent); }));
    } else if (DisplayObject* touched = parent() ? findControl(when.substr(0, touch)) : nullptr)
        listenTo(*touched, name);
    else
        log(Level::ERROR, "Target for 'when' not found: " + when);
}

void AnimatedDisplayObjectContainer::listenTo(DisplayObject& touched, const std::string& animation)
{
    if (!_touched.insert_or_assign(&touched, animation).second)
        return;
    touched.on(EventType::Touch, _triggers.bind([this, &touched](const display::TouchEvent& event) {
        if (event.touch(&touched, display::TouchPhase::Ended))
            play(std::string(_touched[&touched]));
    }));
}

// Playing

void AnimatedDisplayObjectContainer::play(std::string_view name, bool stopCurrent, const animations::Vars& vars)
{
    std::exchange(_start, {}); // the automatic start comes anyway, and from now on stop() doesn't prevent it
    if (!stage() || !_manager.get())
        return;
    std::string wanted(name);
    try {
        if (name.starts_with('(')) {
            const Value chosen = _view ? _view->layout().evaluate(name) : Value();
            wanted = chosen.isNone() ? "" : chosen.toText();
        }
        if (wanted.empty())
            wanted = _animations.defaultAnimation();
        if (!wanted.empty())
            playNamed(wanted, stopCurrent, vars);
    } catch (...) {
        const auto* manager = dynamic_cast<processes::MiniProcessManager*>(_manager.get());
        std::string names;
        for (const std::string& each : animationNames())
            names += (names.empty() ? "" : ", ") + each;
        throw Error(messageOf(std::current_exception()),
            Value::map({{"code", 0}, {"animation_name", wanted}, {"ADOC_name", this->name()}, {"animation_manager", names},
                {"process_manager", manager ? manager->id() : "global"}}));
    }
}

void AnimatedDisplayObjectContainer::playNamed(std::string name, bool stopCurrent, const animations::Vars& given)
{
    // Stop the other animations first, because the new one reads the current positions of its controls.
    AnimationSet& running = _manager.get()->tweens;
    running.kill(idOf(name));
    if (stopCurrent)
        stop();

    const auto kept = _kept.find(name);
    Ref<Animation> animation = kept == _kept.end() ? nullptr : kept->second;
    _indexes.clear();
    if (!animation) {
        animations::Vars vars = given;
        if (!vars.onComplete)
            vars.onComplete = bind(&AnimatedDisplayObjectContainer::onComplete);
        _isKeepable = true;
        animation = _animations.create(name, targets(), vars, *this);
        if (!animation)
            throw Error("No animation named " + name + " found in " + this->name());
        if (_isKeepable)
            _kept[name] = animation;
    }
    if (!isPlaying(name))
        _playing.push_back(name);
    running.add(idOf(name), animation);
    animation->restart(true);
}

const std::string& AnimatedDisplayObjectContainer::idOf(const std::string& name)
{
    std::string& id = _ids[name];
    if (id.empty())
        id = name + std::to_string(_instanceId);
    return id;
}

void AnimatedDisplayObjectContainer::stopOne(const std::string& name)
{
    if (_manager.get())
        _manager.get()->tweens.complete(idOf(name));
}

void AnimatedDisplayObjectContainer::stop(std::string_view name)
{
    if (name.empty()) {
        for (const std::string& each : std::exchange(_playing, {}))
            stopOne(each);
        std::exchange(_start, {}).cancel();
    } else if (isPlaying(name)) {
        const std::string one(name);
        std::erase(_playing, one);
        stopOne(one);
    }
}

bool AnimatedDisplayObjectContainer::isPlaying(std::string_view name) const
{
    return name.empty() ? !_playing.empty() : std::ranges::find(_playing, name) != _playing.end();
}

bool AnimatedDisplayObjectContainer::hasAnimation(std::string_view name) const
{
    return name.empty() ? _animations.numAnimations() > 0 : _animations.hasAnimation(name);
}

void AnimatedDisplayObjectContainer::onComplete()
{
    dispatch(EventType::Complete);
}

void AnimatedDisplayObjectContainer::playAll()
{
    for (int i = 0; i < numChildren(); ++i)
        AnimationUtil::animate(childAt(i), {}, {}, true);
}

AnimatedDisplayObjectContainer::Started AnimatedDisplayObjectContainer::startAnimation(
    const std::string& name, const Callback<>& onComplete)
{
    if (name.empty() || !hasAnimation(name))
        return Started::No;
    animations::Vars vars;
    vars.onComplete = onComplete;
    play(name, true, vars);
    return Started::WithChildren;
}

// Finding

animations::Targets AnimatedDisplayObjectContainer::targets()
{
    return animations::Targets([self = Weak(this)](const std::string& id) { return self ? self->find(id) : nullptr; });
}

// "reel[2]" is the third control of that name, "reel[(place)]" the one with the index from the context.
Object* AnimatedDisplayObjectContainer::find(std::string id)
{
    if (id.empty())
        return this;
    if (!parent())
        return nullptr;
    double index = -1;
    if (const size_t bracket = id.find('['); bracket != id.npos) {
        const std::string text = id.substr(bracket + 1, id.size() - bracket - 2);
        index = readNumber(text);
        if (!isSet(index)) {
            auto known = _indexes.find(text);
            if (known == _indexes.end())
                known = _indexes.emplace(text, _view ? _view->layout().evaluate(text).toNumber() : unset).first;
            index = known->second;
            _isKeepable = false;
        }
        if (isSet(index))
            id.resize(bracket);
        else
            index = -1;
    }
    const int place = toInt32(index);
    if (DisplayObject* own = getChildByNameR(id, place))
        return own;
    if (_view) {
        if (const Ref<Object> model = _view->layout().getDataModel(id))
            return model.get(); // owned by the layout
        if (DisplayObject* other = _view->layout().getControl(id, true, place))
            return other;
    }
    throw Error(
        "ADOC named '" + name() + "' could not find a child or other control named '" + id + "' index " + std::to_string(place));
}

DisplayObject* AnimatedDisplayObjectContainer::getChildByNameR(std::string_view name, int index)
{
    return view::BaseView::findChildByNameR(name, *this, index);
}

Value AnimatedDisplayObjectContainer::evaluate(const Value& value)
{
    if (!_view)
        return value;
    Value result = _view->layout().evaluate(value);
    _isKeepable &= result == value;
    return result;
}

Value AnimatedDisplayObjectContainer::setVariable(std::string_view name, const Value& value)
{
    return _view ? _view->layout().setVariable(name, value) : value;
}

Value AnimatedDisplayObjectContainer::getVariables() const
{
    return _view ? _view->layout().getVariables() : Value();
}

// Calls in timelines

void AnimatedDisplayObjectContainer::move(const std::string& control, const std::string& target)
{
    DisplayObject *moved = findControl(control), *destination = findControl(target);
    if (moved && destination)
        AnimationUtil::moveTo(*moved, *destination, false);
}

Ref<DisplayObject> AnimatedDisplayObjectContainer::AdoptChild(
    const std::string& parent, const std::string& child, bool maintainPosition)
{
    auto* adopting = dynamic_cast<display::Container*>(findControl(parent));
    Ref<DisplayObject> adopted = findControl(child);
    if (!adopting || !adopted) {
        log(Level::DEBUG, "AdoptChild(" + parent + ", " + child + ") failed!");
        log(Level::DEBUG,
            "... pParent: " + (adopting ? adopting->name() : "null") + ", pChild: " + (adopted ? adopted->name() : "null"));
        return adopted;
    }
    const Point before{adopted->x(), adopted->y()};
    const Point onStage = adopted->parent() ? adopted->parent()->toStage(before) : before;
    adopting->addChild(adopted);
    if (maintainPosition && !adopted->isDisposed()) {
        const Point place = adopting->fromStage(onStage);
        adopted->setX(place.x);
        adopted->setY(place.y);
    }
    return adopted;
}

void AnimatedDisplayObjectContainer::setContext(const Value& values)
{
    if (_view)
        _view->layout().setContextValues(values);
}

void AnimatedDisplayObjectContainer::broadcastContext(const std::string& name)
{
    if (_view)
        _view->layout().context.broadcast(name);
}

Ref<DisplayObject> AnimatedDisplayObjectContainer::instantiateAnimatedChild(
    const std::string& style, const std::string& animation)
{
    Ref<DisplayObject> made = _view ? _view->instantiateStyle(style, this, false) : nullptr;
    if (auto* animated = dynamic_cast<AnimatedDisplayObjectContainer*>(made.get()))
        animated->play(animation);
    return made;
}

Ref<DisplayObject> AnimatedDisplayObjectContainer::instantiateStyle(
    const std::string& style, const Value& context, const std::string& onTopOf)
{
    if (!_view)
        return nullptr;
    DisplayObject* below = onTopOf.empty() ? nullptr : findControl(onTopOf);
    display::Container* parent = below && below->parent() ? below->parent() : this;
    Ref<DisplayObject> made = _view->layout().instantiateStyle(style, parent, context);
    if (below) {
        made->setX(below->x());
        made->setY(below->y());
        made->setRotation(below->rotation());
    }
    return made;
}

void AnimatedDisplayObjectContainer::modifyControl(const std::string& control, const Value& properties)
{
    Object* modified = find(control);
    if (modified && _view)
        _view->layout().serializer().copyFields(properties, *modified);
}

void AnimatedDisplayObjectContainer::arc(Way way, const std::string& control, const std::string& other, const Value& seconds,
    const Value& vars, std::span<const Value> rest)
{
    const Ref<DisplayObject> flying = findControl(control);
    DisplayObject* place = findControl(other);
    if (!flying || !place || !_manager.get())
        return;
    TweenData data(vars);
    animations::Arc arc{.changes = std::move(data.changes)};
    double* const numbers[] = {&arc.curvePercent, &arc.curvePercentVariance, &arc.initialAngleOffset, &arc.initialAngleVariance};
    for (size_t i = 0; i < std::size(numbers); ++i)
        *numbers[i] = rest[i].isNone() ? *numbers[i] : rest[i].toNumber();
    arc.autoRotate = rest[std::size(numbers)].truth();
    const double duration = seconds.toNumber();
    if (way == Way::There) {
        flying->setVisible(true);
        _manager.get()->tweens.addUntracked(
            AnimationUtil::arcToOther(*flying, *place, duration, std::move(data.settings), std::move(arc)));
        return;
    }
    _manager.get()->tweens.addUntracked(
        AnimationUtil::arcFromOther(*flying, *place, duration, std::move(data.settings), std::move(arc)));
    AnimationUtil::moveTo(*flying, *place, false); // at once: the flight itself begins one frame later
    if (!flying->visible())
        _manager.get()->clock().afterFrames(1, bind([flying = Weak(flying)] {
            if (flying)
                flying->setVisible(true);
        }));
}

void AnimatedDisplayObjectContainer::describe(Describe<AnimatedDisplayObjectContainer>& c)
{
    using T = AnimatedDisplayObjectContainer;
    using Text = const std::string&;
    using Any = const Value&;
    c.base<kit::Control>();
    c.property<&T::animation, &T::setAnimation>();
    c.fields<&T::startPlaying>();
    c.property<&T::processManagerName, &T::setProcessManagerName>();
    c.property<&T::when, &T::setWhen>();

    c.operation("play", [](T& container, Text name, Any stopCurrent, Any vars) {
        container.play(name, stopCurrent.isNone() || stopCurrent.truth(), animations::Vars(vars));
    });
    c.operation("stop", [](T& container, Text name) { container.stop(name); });
    c.operation("isPlaying", [](T& container, Text name) { return container.isPlaying(name); });
    c.operation("hasAnimation", [](T& container, Text name) { return container.hasAnimation(name); });
    c.operation<&T::onComplete>();
    c.operation<&T::playAll>();
    c.operation("instantiateAnimatedChild",
        [](T& container, Text style, Text animation) { container.instantiateAnimatedChild(style, animation); });
    c.operation<&T::move>();
    c.operation("AdoptChild", [](T& container, Text parent, Text child, Any maintainPosition) {
        container.AdoptChild(parent, child, maintainPosition.isNone() || maintainPosition.truth());
    });
    c.operation("arcTo",
        [](T& container, Text control, Text target, Any seconds, Any vars, Any curve, Any curveVariance, Any angle,
            Any angleVariance, Any autoRotate) {
            const Value rest[] = {curve, curveVariance, angle, angleVariance, autoRotate};
            container.arc(Way::There, control, target, seconds, vars, rest);
        });
    c.operation("arcFrom",
        [](T& container, Text control, Text source, Any seconds, Any vars, Any curve, Any curveVariance, Any angle,
            Any angleVariance, Any autoRotate) {
            const Value rest[] = {curve, curveVariance, angle, angleVariance, autoRotate};
            container.arc(Way::Back, control, source, seconds, vars, rest);
        });
    c.operation<&T::setContext>();
    c.operation<&T::broadcastContext>();
    c.operation("instantiateStyle",
        [](T& container, Text style, Any context, Text onTopOf) { container.instantiateStyle(style, context, onTopOf); });
    c.operation<&T::modifyControl>();
}

}
