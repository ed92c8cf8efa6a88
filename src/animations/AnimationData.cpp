#include "animations/AnimationData.h"
#include "animations/AnimationUtil.h"
#include "animations/OfTimeline.h"
#include "base/KernelParts.h"
#include "display/DisplayObject.h"
#include "reflect/Typing.h"
#include "sounds/SoundManager.h"
#include "wiring/Injector.h"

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

void AnimationFunction::call(const std::vector<Object*>& targets, bool isList, std::vector<Value> params) const
{
    const std::vector<Ref<Object>> held(targets.begin(), targets.end()); // a call may dispose of others
    for (const Ref<Object>& object : held) {
        const Class& known = object->exactClass();
        if (const Operation* operation = isList ? nullptr : known.operation(_function)) {
            operation->call(*object, params);
            continue;
        }
        if (const Field* field = isList ? nullptr : known.field(_function)) {
            Typing typing;
            if (params.size() == 1 && field->isWritable())
                field->set(*object, params[0], typing);
            continue;
        }
        auto* displayed = dynamic_cast<display::DisplayObject*>(object.get());
        if (!displayed)
            continue;
        if (_function == "play" || _function == "playAll")
            AnimationUtil::animate(displayed, params.empty() || params[0].isNone() ? "" : params[0].toText(), {}, true);
        else if (_function == "stop")
            AnimationUtil::stop(displayed);
    }
}

AnimationSound::AnimationSound(const Value& entry)
    : _soundManagerId(entry["soundManagerId"].toText())
    , _soundId(entry["soundId"].toText())
    , _delay(delayOf(entry))
{
}

Ref<Animation> AnimationSound::build(const Building&) const
{
    auto* all = KernelParts::current().injector.find<sounds::SoundManager>();
    sounds::MiniSoundManager* sounds = all ? all->getMiniSoundManager(_soundManagerId) : nullptr;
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
