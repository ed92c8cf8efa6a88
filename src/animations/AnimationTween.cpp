#include "animations/AnimationTween.h"
#include "base/Error.h"
#include "base/KernelParts.h"
#include "base/Random.h"
#include "data/Json.h"
#include "reflect/Names.h"

template <> inline constexpr auto Names<::Timeline::Align> = texts("normal", "sequence", "start");

namespace animations {

namespace {

Value drawn(std::string_view range, const Value& otherwise)
{
    const size_t comma = range.find(',');
    if (comma == range.npos)
        return otherwise;
    const double low = readNumber(range.substr(1, comma - 1)),
                 high = readNumber(range.substr(comma + 1, range.size() - comma - 2));
    return low + KernelParts::current().random.uniform() * (high - low);
}

// The settings of one run.
TweenData workOut(const Value& settings, const Value& vars, const Evaluator& evaluator)
{
    Value result = settings.isNone() ? Value::map() : settings;
    for (const auto& [key, value] : vars.entries())
        result.set(key, value);
    const Value written = result;
    for (const auto& [key, value] : written.entries()) {
        const std::string_view text = value.text();
        if (text.starts_with('['))
            result.set(key, drawn(text, value));
        else if (text.starts_with('(') && evaluator)
            result.set(key, evaluator.evaluate(value));
    }
    return TweenData(result);
}

Callback<Animation&> tell(const Vars& vars)
{
    if (!vars.onComplete || !*vars.onComplete)
        return {};
    return Bound<Callback<>>{*vars.onComplete, vars.onComplete->era()};
}

}

AnimationTween::AnimationTween(const Value& definition, const Evaluator& evaluator)
{
    Value rest = definition.kind() == Value::Kind::Text ? json::read(definition.text()) : definition;
    auto take = [&](std::string_view key) {
        Value value = rest[key];
        if (rest.has(key))
            rest.remove(key);
        return value;
    };
    auto takeNumber = [&](std::string_view key, double otherwise) {
        const Value value = take(key);
        return value.isNone() ? otherwise : evaluator.evaluate(value).toNumber();
    };
    take("when"); // the caller decides
    _duration = takeNumber("duration", 1);
    _target = TargetNames(take("target"));
    _name = take("name").textOr("");
    _align = named<::Timeline::Align>(take("align").text()).value_or(::Timeline::Normal);
    _position = rest["position"].isNone() ? Value("+=0") : evaluator.evaluate(rest["position"]);
    take("position");
    _stagger = takeNumber("stagger", 0);
    _timeScale = takeNumber("timeScale", 1);
    _stopCurrent = take("stopCurrent").flagOr(true);
    _from = take("from");
    _to = take("to");
    const Value tweens = take("tweens");
    for (const Value& child : tweens.items()) {
        if (!child.isNone())
            add(child, evaluator);
    }

    const Value tweenType = take("tweenType"), type = take("_type");
    if (tweenType.isNone() && type.isNone()) {
        if (!addEntry(rest, evaluator))
            throw Error("Animation data entry missing 'tweenType' or '_type'");
        _kind = Kind::Timeline;
    } else {
        const std::string kind = (tweenType.isNone() ? type : tweenType).toText();
        if (kind != "Tween" && kind != "FullTween" && kind != "Timeline" && kind != "FullTimeline")
            throw Error("Unknown tween type (case-sensitive): " + kind);
        _kind = kind.ends_with("Tween") ? Kind::Tween : Kind::Timeline;
    }

    Value& settings = !_to.isNone() ? _to : !_from.isNone() ? _from : _data;
    for (const auto& [key, value] : rest.entries())
        settings.set(key, value);
}

void AnimationTween::add(const Value& child, const Evaluator& evaluator)
{
    if (!addEntry(child, evaluator))
        _tweens.push_back(make<AnimationTween>(child, evaluator));
}

bool AnimationTween::addEntry(const Value& child, const Evaluator& evaluator)
{
    if (child.has("label"))
        _tweens.push_back(make<AnimationLabel>(child));
    else if (child.has("function"))
        _tweens.push_back(make<AnimationFunction>(child, evaluator));
    else if (child.has("soundId"))
        _tweens.push_back(make<AnimationSound>(child));
    else
        return false;
    return true;
}

Ref<Animation> AnimationTween::createTween(const Targets& targets, const Vars& vars, const Evaluator& evaluator) const
{
    Ref<Animation> made
        = _kind == Kind::Timeline ? createTimeline(targets, vars, evaluator) : createMovement(targets, vars, evaluator);
    if (made && _timeScale > 0) // at a speed of 0 it would never end
        made->timeScale = _timeScale;
    return made;
}

Ref<Animation> AnimationTween::build(const Building& building) const
{
    return createTween(building.targets, {}, building.evaluator);
}

Ref<Animation> AnimationTween::createMovement(const Targets& targets, const Vars& vars, const Evaluator& evaluator) const
{
    const ::Tween::Targets objects = getTarget(targets);
    if (objects.empty() && targets.isGiven())
        return nullptr;
    const bool hasTo = !_to.isNone(), hasFrom = !_from.isNone();
    TweenData end = workOut(hasTo ? _to : hasFrom ? _from : _data, vars.settings, evaluator);
    end.settings.onComplete = tell(vars);
    end.settings.paused |= !targets.isGiven();
    if (hasTo && hasFrom) {
        TweenData start = workOut(_from, {}, evaluator);
        return ::Tween::fromTo(objects, _duration, std::move(start.changes), std::move(end.changes), std::move(end.settings));
    }
    return hasFrom ? ::Tween::from(objects, _duration, std::move(end.changes), std::move(end.settings))
                   : ::Tween::to(objects, _duration, std::move(end.changes), std::move(end.settings));
}

Ref<Animation> AnimationTween::createTimeline(const Targets& targets, const Vars& vars, const Evaluator& evaluator) const
{
    TweenData data = workOut(_data, vars.settings, evaluator);
    data.settings.onComplete = tell(vars);
    Ref<::Timeline> timeline = ::Timeline::make(std::move(data.settings));
    std::vector<Ref<Animation>> children;
    for (const Ref<const AnimationData>& each : _tweens) {
        if (Ref<Animation> child = each->build({targets, evaluator, _target}))
            children.push_back(std::move(child));
    }
    if (!children.empty())
        timeline->place(std::move(children), _position, _align, _stagger);
    return timeline;
}

}
