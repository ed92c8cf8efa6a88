#include "animations/AnimationTween.h"
#include "Kernel.h"
#include "base/Error.h"
#include "reflect/Names.h"

template <> inline constexpr auto Names<::Timeline::Align> = texts("normal", "sequence", "start");

namespace animations {

namespace {

Value drawn(const Value& settings)
{
    Value result = settings;
    for (const auto& [key, value] : settings.entries()) {
        const std::string_view text = value.text();
        const size_t comma = text.find(',');
        if (!text.starts_with('[') || comma == text.npos)
            continue;
        const double low = readNumber(text.substr(1, comma - 1)),
                     high = readNumber(text.substr(comma + 1, text.size() - comma - 2));
        result.set(key, low + Kernel::current().random.uniform() * (high - low));
    }
    return result;
}

double numberOr(const Value& value, double otherwise)
{
    const double number = value.isNone() ? unset : value.toNumber();
    return isSet(number) ? number : otherwise;
}

}

AnimationTween::AnimationTween(const Value& definition)
    : _duration(numberOr(definition["duration"], 1))
    , _stagger(numberOr(definition["stagger"], 0))
    , _timeScale(numberOr(definition["timeScale"], 1))
    , _align(named<::Timeline::Align>(definition["align"].text()).value_or(::Timeline::Normal))
    , _settings(Value::map())
    , _from(definition["from"])
    , _to(definition["to"])
{
    const std::string kind = definition[definition.has("tweenType") ? "tweenType" : "_type"].toText();
    if (!definition.has("tweenType") && !definition.has("_type"))
        throw Error("Animation data entry missing 'tweenType' or '_type'");
    if (kind != "Tween" && kind != "FullTween" && kind != "Timeline" && kind != "FullTimeline")
        throw Error("Unknown tween type (case-sensitive): " + kind);
    _kind = kind.ends_with("Tween") ? Kind::Tween : Kind::Timeline;

    if (definition.has("position"))
        _position = definition["position"];
    if (const Value& target = definition["target"]; target.kind() == Value::Kind::List) {
        for (const Value& name : target.items())
            _targets.push_back(name.toText());
    } else if (!target.isNone())
        _targets.push_back(target.toText());
    for (const Value& child : definition["tweens"].items())
        _tweens.push_back(make<AnimationTween>(child));
    for (const auto& [key, value] : definition.entries()) {
        constexpr std::string_view own[] = {"_type", "tweenType", "duration", "stagger", "timeScale", "align", "position", "from",
            "to", "tweens", "target", "name", "stopCurrent", "when"};
        if (std::ranges::find(own, std::string_view(key)) == std::end(own))
            (_to.isNone() ? _from.isNone() ? _settings : _from : _to).set(key, value);
    }
}

Ref<Animation> AnimationTween::createTween(const FindTarget& find) const
{
    Ref<Animation> made;
    if (_kind == Kind::Timeline) {
        Ref<::Timeline> timeline = ::Timeline::make(TweenData(drawn(_settings)).settings);
        std::vector<Ref<Animation>> children;
        for (const auto& child : _tweens) {
            if (Ref<Animation> animation = child->createTween(find))
                children.push_back(std::move(animation));
        }
        timeline->place(std::move(children), _position, _align, _stagger);
        made = timeline;
    } else {
        ::Tween::Targets targets;
        for (const std::string& name : _targets.empty() ? std::vector<std::string>(1) : _targets) {
            if (Object* target = find(name))
                targets.push_back(target);
        }
        if (targets.empty())
            return nullptr;
        made = createTween(targets);
    }
    made->timeScale = _timeScale;
    return made;
}

Ref<Animation> AnimationTween::createTween(const ::Tween::Targets& targets) const
{
    if (_from.isNone()) {
        TweenData end(drawn(_to.isNone() ? _settings : _to));
        return ::Tween::to(targets, _duration, std::move(end.changes), std::move(end.settings));
    }
    TweenData start(drawn(_from)), end(drawn(_to));
    TweenSettings settings = std::move(_to.isNone() ? start.settings : end.settings);
    return ::Tween::fromTo(targets, _duration, std::move(start.changes), std::move(end.changes), std::move(settings));
}

}
