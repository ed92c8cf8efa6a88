#include "time/Tween.h"
#include "base/Error.h"
#include "base/Geometry.h"
#include "base/KernelParts.h"
#include "base/Numbers.h"
#include "reflect/Class.h"
#include "time/Time.h"
#include "time/Warnings.h"

namespace {

size_t keyOf(std::string_view property)
{
    return std::hash<std::string_view>()(property);
}

double colorBetween(double start, double end, double eased)
{
    Color from(toUint32(start)), to(toUint32(end));
    auto between = [&](int from, int to) { return uint8_t(std::clamp(std::round(from + (to - from) * eased), 0., 255.)); };
    return Color::of(between(from.red(), to.red()), between(from.green(), to.green()), between(from.blue(), to.blue())).rgb;
}

}

// ---- Creation

Ref<Tween> Tween::start(
    std::span<Object* const> targets, double seconds, std::vector<Change> start, std::vector<Change> end, TweenSettings settings)
{
    bool isPaused = settings.paused;
    auto tween = ::make<Tween>(targets, seconds, std::move(start), std::move(end), std::move(settings));
    if (!isPaused)
        tween->play();
    return tween;
}

Ref<Tween> Tween::to(Object& target, double seconds, std::vector<Change> end, TweenSettings settings)
{
    Object* one[] = {&target};
    return start(one, seconds, {}, std::move(end), std::move(settings));
}

Ref<Tween> Tween::from(Object& target, double seconds, std::vector<Change> start, TweenSettings settings)
{
    Object* one[] = {&target};
    return Tween::start(one, seconds, std::move(start), {}, std::move(settings));
}

Ref<Tween> Tween::fromTo(
    Object& target, double seconds, std::vector<Change> start, std::vector<Change> end, TweenSettings settings)
{
    Object* one[] = {&target};
    return Tween::start(one, seconds, std::move(start), std::move(end), std::move(settings));
}

Ref<Tween> Tween::to(const Targets& targets, double seconds, std::vector<Change> end, TweenSettings settings)
{
    return start(targets, seconds, {}, std::move(end), std::move(settings));
}

Ref<Tween> Tween::from(const Targets& targets, double seconds, std::vector<Change> start, TweenSettings settings)
{
    return Tween::start(targets, seconds, std::move(start), {}, std::move(settings));
}

Ref<Tween> Tween::fromTo(
    const Targets& targets, double seconds, std::vector<Change> start, std::vector<Change> end, TweenSettings settings)
{
    return Tween::start(targets, seconds, std::move(start), std::move(end), std::move(settings));
}

Ref<Tween> Tween::number(double from, double to, double seconds, Callback<double> write, TweenSettings settings)
{
    auto tween = start({}, seconds, {}, {}, std::move(settings));
    tween->_from = from;
    tween->_to = to;
    tween->_write = std::move(write);
    return tween;
}

Ref<Tween> Tween::call(Callback<Animation&> callback)
{
    return start({}, 0.001, {}, {}, {.onComplete = callback, .onReverseComplete = callback});
}

Tween::Tween(std::span<Object* const> targets, double seconds, std::vector<Change> start, std::vector<Change> end,
    TweenSettings&& settings)
    : _seconds(lengthOf(seconds))
    , _ease(settings.ease)
    , _showsStart(!start.empty() && settings.immediateRender)
    , _since(settings.isClock ? KernelParts::current().time.now() : unset)
    , _startChanges(std::move(start))
    , _endChanges(std::move(end))
{
    take(settings);
    if (settings.path)
        _path = std::make_unique<const Path>(std::move(*settings.path));
    _targets.reserve(targets.size());
    // Allocate all memory now: claims keep references to their channels.
    size_t most = targets.size() * (_startChanges.size() + _endChanges.size() + (_path ? 3 : 0));
    _channels.reserve(most);
    _records.reserve(most);
    for (Object* target : targets) {
        if (!target)
            continue;
        size_t before = _channels.size();
        addChannels(target->exactClass());
        _targets.push_back({target, _channels.size() - before});
    }
    if (_showsStart) {
        record();
        if (!reversed)
            forEachChannel([](Object& object, Channel& channel) { channel.property.setNumber(object, channel.start); });
    }
}

void Tween::addChannels(const Class& owner)
{
    if (_path) {
        addChannel(owner, "x", Kind::Path);
        addChannel(owner, "y", Kind::Path);
        if (_path->turnsTarget)
            addChannel(owner, "rotation", Kind::Path);
    }
    auto find = [](const std::vector<Change>& changes, const std::string& property) {
        auto found = std::ranges::find(changes, property, &Change::property);
        return found == changes.end() ? nullptr : &found->to;
    };
    for (const Change& change : _endChanges)
        addChannel(owner, change.property, Kind::Number, find(_startChanges, change.property), &change.to);
    for (const Change& change : _startChanges) {
        if (!find(_endChanges, change.property))
            addChannel(owner, change.property, Kind::Number, &change.to);
    }
}

void Tween::addChannel(const Class& owner, std::string_view name, Kind kind, const Value* start, const Value* end)
{
    PropertyRef property(owner, name);
    if (property.kind() == PropertyRef::None || property.kind() == PropertyRef::Other)
        return warnOnce(owner.printedName() + " has no \"" + std::string(name) + "\" that a tween can move.");
    if (property.kind() == PropertyRef::Flag)
        kind = Kind::Flag;
    else if (property.kind() == PropertyRef::Color)
        kind = Kind::Color;
    std::optional<Goal> from = Goal::read(start, kind), to = Goal::read(end, kind);
    if (!from || !to)
        return warnOnce("A tween cannot move \"" + std::string(name) + "\" of " + owner.printedName() + " to such a value.");
    _channels.push_back({.property = property, .kind = kind});
    _records.push_back({_targets.size(), keyOf(name), *from, *to, 0, Claim(_channels.back().isOurs)});
}

std::optional<Tween::Goal> Tween::Goal::read(const Value* wanted, Kind kind)
{
    if (!wanted)
        return Goal();
    if (kind == Kind::Flag)
        return Goal{Fixed, double(wanted->truth())};
    if (wanted->kind() != Value::Kind::Text)
        return wanted->isPlain() ? std::optional(Goal{Fixed, wanted->toNumber()}) : std::nullopt;
    std::string_view text = wanted->text();
    Goal goal{Fixed, 0};
    if (text.starts_with("+=") || text.starts_with("-=")) {
        goal = {Offset, readNumber(text.substr(2)) * (text[0] == '-' ? -1 : 1)};
    } else if (text.starts_with('#')) {
        goal.number = readNumber("0x" + std::string(text.substr(1)));
    } else {
        goal.number = readNumber(text);
    }
    return isSet(goal.number) ? std::optional(goal) : std::nullopt;
}

Ref<Animation> Tween::clone(Object* newTarget) const
{
    std::vector<Object*> targets;
    for (const Target& target : _targets) {
        if (target.object)
            targets.push_back(target.object.get());
    }
    if (newTarget)
        targets = {newTarget};
    TweenSettings settings{.ease = _ease, .reversed = reversed, .immediateRender = _showsStart, .isClock = isSet(_since)};
    if (_path)
        settings.path = *_path;
    auto copy = ::make<Tween>(targets, _seconds, _startChanges, _endChanges, std::move(settings));
    copy->_from = _from;
    copy->_to = _to;
    copy->_write = _write;
    copySettingsTo(*copy);
    return copy;
}

// ---- Moving

// A target whose property throws is dropped; the tween goes on for the others.
template <class F> void Tween::forEachChannel(F use)
{
    const uint32_t present = run();
    Channel* channel = _channels.data();
    for (Target& target : _targets) {
        Channel* end = channel + target.channels;
        if (Object* object = target.object.get()) {
            try {
                for (; channel != end; ++channel) {
                    use(*object, *channel);
                    if (present != run())
                        return; // a setter has changed the course of this tween
                }
            } catch (...) {
                target.object = nullptr;
                report(std::current_exception(), label());
            }
        }
        channel = end;
    }
}

void Tween::record()
{
    _isRecorded = true;
    forEachChannel([&](Object& object, Channel& channel) {
        const Record& record = recordOf(channel);
        double present = channel.property.number(object);
        channel.start = record.startGoal.from(present);
        channel.end = record.endGoal.from(record.endGoal.kind == Goal::Offset ? channel.start : present);
    });
}

void Tween::enterContent(double, Pass pass)
{
    _arrivedAt = 0;
    if (!_isRecorded)
        record();
    const bool isFirst = !std::exchange(_hasStarted, true);
    const Animation* tree = &root();
    forEachChannel([&](Object& object, Channel& channel) {
        Record& record = recordOf(channel);
        if (isFirst)
            record.before = channel.property.number(object);
        record.claim.take(&object, record.key, tree, pass.isRetracing);
    });
    show(pass.backwards ? 1 : 0);
}

double Tween::untilContentMoment(Pass pass) const
{
    return pass.backwards ? place() : cycleLength() - place();
}

bool Tween::moveContent(double, bool backwards)
{
    _arrivedAt = 0;
    const double at = place(), length = cycleLength();
    show(length > 0 ? at / length : backwards ? 0 : 1);
    return backwards ? at <= 0 : at >= length;
}

Animation::Outcome Tween::settleContent(Pass pass)
{
    if (untilContentMoment(pass) > pass.moment)
        return Outcome::Playing;
    // Show the edge only once. If a setter changes the course of another animation each time, this would never end.
    const int8_t edge = pass.backwards ? -1 : 1;
    const uint64_t before = course();
    if (std::exchange(_arrivedAt, edge) != edge)
        show(pass.backwards ? 0 : 1);
    if (before != course())
        return Outcome::Disturbed;
    _arrivedAt = 0;
    return Outcome::Over;
}

void Tween::show(double progress)
{
    if (isSet(_since))
        progress = std::min(std::max(progress, (KernelParts::current().time.now() - _since) / _seconds), 1.);
    const double eased = _ease(progress);
    if (_path)
        follow(_path->ease ? (*_path->ease)(progress) : eased);
    forEachChannel([&](Object& object, const Channel& channel) {
        if (!channel.isOurs || channel.kind == Kind::Path)
            return;
        double value = channel.start + (channel.end - channel.start) * eased;
        if (progress <= 0 || progress >= 1)
            value = progress <= 0 ? channel.start : channel.end;
        else if (channel.kind != Kind::Number)
            value = channel.kind == Kind::Flag ? std::max(channel.start, channel.end)
                                               : colorBetween(channel.start, channel.end, eased);
        // If the start or end isn't finite there is nothing between them: only the end value is set.
        if (std::isfinite(value) || progress >= 1)
            channel.property.setNumber(object, value);
    });
    if (_write) {
        try {
            _write(progress >= 1 ? _to : _from + (_to - _from) * eased);
        } catch (...) {
            _write = nullptr;
            report(std::current_exception(), label());
        }
    }
}

void Tween::follow(double progress)
{
    const Point point = _path->at(progress);
    forEachChannel([&](Object& object, const Channel& channel) {
        if (!channel.isOurs || channel.kind != Kind::Path)
            return;
        size_t key = recordOf(channel).key;
        channel.property.setNumber(object, key == keyOf("x") ? point.x : key == keyOf("y") ? point.y : _path->angleAt(progress));
    });
}

void Tween::resetContent(std::vector<Trace>& done)
{
    for (size_t i = 0; i < _channels.size(); ++i) {
        if (uint64_t order = _records[i].claim.order())
            done.push_back({order, this, i});
    }
}

void Tween::undo(size_t number, bool alsoLost)
{
    const Channel& channel = _channels[number];
    Record& record = _records[number];
    Target& target = _targets[record.target];
    bool writes = alsoLost || channel.isOurs;
    record.claim.release();
    if (!writes || !_hasStarted || !target.object)
        return;
    try {
        channel.property.setNumber(*target.object, record.before);
    } catch (...) {
        target.object = nullptr;
        report(std::current_exception(), label());
    }
}

bool Tween::isNoticed() const
{
    return Animation::isNoticed() || _write
        || std::ranges::any_of(_targets, [](const Target& target) { return bool(target.object); });
}

std::string Tween::label() const
{
    std::string text = "a tween";
    if (!_endChanges.empty() || !_startChanges.empty())
        text += " of \"" + (_endChanges.empty() ? _startChanges : _endChanges)[0].property + "\"";
    for (const Target& target : _targets) {
        if (target.object)
            return text + " of " + target.object->exactClass().printedName();
    }
    return text;
}
