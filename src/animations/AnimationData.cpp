#include "animations/AnimationData.h"
#include "animations/AnimationUtil.h"
#include "animations/OfTimeline.h"
#include "base/Log.h"
#include "display/DisplayObject.h"
#include "reflect/Typing.h"
#include "sounds/SoundManager.h"

namespace animations {

namespace {

double delayOf(const Value& entry)
{
    return entry.has("delay") ? entry["delay"].toNumber() : 0;
}

}

AnimationFunction::AnimationFunction(const Value& entry, const Evaluator& evaluator)
    : _target(entry["target"].isNone() ? Value() : Value(entry["target"].toText()))
    , _function(entry["function"].toText())
    , _delay(delayOf(entry))
    , _params(entry["params"].items().begin(), entry["params"].items().end())
    , _isEarly(entry["earlyEval"].flagOr(false))
    , _evaluator(evaluator)
{
}

std::vector<Value> AnimationFunction::workOut(const Evaluator& evaluator) const
{
    std::vector<Value> params = _params;
    for (Value& each : params)
        each = evaluator.evaluateBracketed(each);
    return params;
}

Ref<Animation> AnimationFunction::build(const Building& building) const
{
    std::optional<std::vector<Value>> early;
    if (_isEarly)
        early = workOut(building.evaluator);
    const TargetNames& target = _target.names.empty() ? building.timelineTarget : _target;
    Ref<Animation> made
        = Tween::call(ofTimeline([self = Ref(this), targets = building.targets, target, early = std::move(early)] {
              self->call(targets.find(target), target.isList, early ? *early : self->workOut(self->_evaluator));
          }));
    made->delay = _delay;
    return made;
}

void AnimationFunction::call(const std::vector<Object*>& targets, bool isList, const std::vector<Value>& params) const
{
    const std::vector<Ref<Object>> held(targets.begin(), targets.end()); // a call may dispose of others
    for (const Ref<Object>& object : held) {
        if (isList ? start(*object, params) : callOne(*object, params) || start(*object, params))
            continue;
        auto* displayed = dynamic_cast<display::DisplayObject*>(object.get());
        log(Level::WARNING,
            "A timeline calls " + _function + " with " + std::to_string(params.size()) + " parameters, which "
                + object->exactClass().name() + (displayed ? " " + displayed->name() : "") + " doesn't know");
    }
}

bool AnimationFunction::callOne(Object& object, const std::vector<Value>& params) const
{
    const Class& known = object.exactClass();
    if (const Operation* operation = known.operation(_function)) {
        operation->call(object, params);
        return true;
    }
    const Field* field = known.field(_function);
    Typing typing;
    return field && field->isWritable() && params.size() == 1 && field->set(object, params[0], typing);
}

bool AnimationFunction::start(Object& object, const std::vector<Value>& params) const
{
    auto* displayed = dynamic_cast<display::DisplayObject*>(&object);
    if (!displayed || object.exactClass().field(_function))
        return false;
    if (_function == "play" || _function == "playAll")
        AnimationUtil::animate(displayed, params.empty() || params[0].isNone() ? "" : params[0].toText(), {}, true);
    else if (_function == "stop")
        AnimationUtil::stop(displayed);
    else
        return false;
    return true;
}

AnimationSound::AnimationSound(const Value& entry)
    : _soundManagerId(entry["soundManagerId"].toText())
    , _soundId(entry["soundId"].toText())
    , _delay(delayOf(entry))
{
}

Ref<Animation> AnimationSound::build(const Building&) const
{
    sounds::MiniSoundManager* sounds = sounds::SoundManager::instance().getMiniSoundManager(_soundManagerId);
    if (!sounds)
        return nullptr;
    Ref<Animation> made = Tween::call(ofTimeline([sounds = Weak(sounds), id = _soundId] {
        if (sounds)
            sounds->play(id);
    }));
    made->onReverseComplete = nullptr;
    made->delay = _delay;
    return made;
}

}
