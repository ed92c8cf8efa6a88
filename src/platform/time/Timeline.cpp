#include "time/Timeline.h"
#include "base/Numbers.h"
#include "base/Value.h"
#include "time/AnimationSet.h"
#include <numeric>

Timeline::Timeline(TweenSettings&& settings)
{
    take(settings);
}

Ref<Timeline> Timeline::make(TweenSettings settings)
{
    bool isPaused = settings.paused;
    auto timeline = ::make<Timeline>(std::move(settings));
    if (!isPaused)
        timeline->play();
    return timeline;
}

// ---- Children

void Timeline::add(Ref<Animation> child, double at, bool hasDelay)
{
    if (!child)
        return;
    if (isDisposed())
        return child->kill();
    for (Animation* ring = this; ring; ring = ring->_parent) {
        if (ring == child.get())
            throw std::logic_error("a timeline cannot play itself");
    }
    if (child->_parent)
        child->_parent->remove(*child);
    // An animation that hasn't begun is moved here without ending its run.
    if (child->_state != State::Waiting)
        child->kill();
    if (child->_set)
        child->_set->forget(*child);
    child->_isPlaying = false;
    child->leave();
    child->_parent = this;
    child->become(State::Waiting);
    child->_end.forget();
    if (_end.isDue()) {
        child->_end.owe();
        child->_end.oweWithin();
    }
    _slots.push_back({std::isnan(at) ? 0 : at, hasDelay});
    _children.push_back(std::move(child));
    change();
}

void Timeline::remove(Animation& child)
{
    auto found = std::find(_children.begin(), _children.end(), &child);
    if (found == _children.end())
        return;
    Ref<Animation> kept = *found;
    _slots.erase(_slots.begin() + (found - _children.begin()));
    _children.erase(found);
    _active.clear();
    change();
    child._parent = nullptr;
    child.kill();
    child.become(State::Waiting);
}

Timeline& Timeline::append(Ref<Animation> child, double offset)
{
    return insert(std::move(child), duration() + offset);
}

Timeline& Timeline::appendTogether(std::vector<Ref<Animation>> children, double offset)
{
    double end = duration() + offset;
    for (auto& child : children)
        add(std::move(child), end);
    return *this;
}

Timeline& Timeline::insert(Ref<Animation> child, double at)
{
    add(std::move(child), at);
    return *this;
}

Timeline& Timeline::call(Callback<Animation&> callback, double at)
{
    return insert(Tween::call(std::move(callback)), at);
}

Timeline& Timeline::hold(double seconds)
{
    _silence = duration() + lengthOf(seconds);
    change();
    return *this;
}

Timeline& Timeline::place(std::vector<Ref<Animation>> children, const Value& position, Align align, double stagger)
{
    if (std::isnan(stagger))
        stagger = 0;
    std::string text = position.textOr("");
    double at = position.toNumber();
    if (text.starts_with("+=") || text.starts_with("-="))
        at = duration() + (text[0] == '-' ? -1 : 1) * readNumber(std::string_view(text).substr(2));
    at = std::isnan(at) ? duration() : std::max(at, 0.);
    for (auto& child : children) {
        if (!child)
            continue;
        add(child, at, align != Start);
        at = (align == Sequence ? endOf(_children.size() - 1) : at) + stagger;
    }
    return *this;
}

void Timeline::clear()
{
    while (!_children.empty())
        remove(*_children.back());
    _silence = 0;
    beginAnew();
}

void Timeline::change()
{
    _isMeasured = _isSettled = false;
    disturb();
}

void Timeline::disposing()
{
    kill();
    for (const auto& child : _children)
        child->_parent = nullptr;
    Animation::disposing();
}

Ref<Animation> Timeline::clone(Object* newTarget) const
{
    auto copy = ::make<Timeline>(TweenSettings());
    for (size_t i = 0; i < _children.size(); ++i)
        copy->add(_children[i]->clone(newTarget), _slots[i].at, _slots[i].hasDelay);
    copy->_silence = _silence;
    copySettingsTo(*copy);
    return copy;
}

// ---- Lengths

double Timeline::startOf(size_t child) const
{
    const Slot& slot = _slots[child];
    double delay = slot.hasDelay ? _children[child]->delay : 0;
    return std::max(0., slot.at + (std::isnan(delay) ? 0 : delay));
}

double Timeline::endOf(size_t child) const
{
    double length = _children[child]->totalDuration();
    return startOf(child) + (length > 0 ? length / _children[child]->speed() : 0);
}

double Timeline::duration() const
{
    double end = _silence;
    for (size_t i = 0; i < _children.size(); ++i)
        end = std::max(end, endOf(i));
    return end;
}

void Timeline::measure()
{
    if (std::exchange(_isMeasured, true))
        return;
    for (size_t i = 0; i < _slots.size(); ++i) {
        _slots[i].start = startOf(i);
        _slots[i].end = endOf(i);
    }
    _order.resize(_slots.size());
    std::iota(_order.begin(), _order.end(), 0);
    // Children with the same start stay in the order of adding.
    std::ranges::sort(_order, {}, [&](uint32_t i) { return std::pair(_slots[i].start, i); });
    setCycleLength(duration());
}

// ---- Playing

void Timeline::enterContent(double into, Pass pass)
{
    if (pass.backwards) {
        runThrough();
        if (!std::isfinite(cycleLength()))
            setCycleLength(_place);
        _place = cycleLength() - into;
    } else {
        rewind(true);
        _place = into;
    }
    _isMeasured = _isSettled = false; // the children's settings may have changed
    if (pass.telling != Pass::Nobody)
        _end.oweWithin();
}

// Plays to the end without callbacks, so that all start values are recorded before time runs backwards over them.
void Timeline::runThrough()
{
    Pass pass{.telling = Pass::Nobody, .isLeaving = true};
    for (int moments = 0;; ++moments) {
        pass.isSkipping = moments >= mostMoments;
        double until = untilContentMoment(pass);
        if (!std::isfinite(until))
            return;
        moveContent(until, pass.backwards);
        if (settleContent(pass) == Outcome::Over)
            return;
    }
}

double Timeline::untilContentMoment(Pass pass) const
{
    if (!_isSettled || _isBackwards != pass.backwards)
        return 0;
    double until = pass.backwards ? _place - _edge : _edge - _place;
    for (const Animation* child : _active)
        until = std::min(until, child->untilMoment(pass));
    return std::max(0., until);
}

bool Timeline::moveContent(double seconds, bool backwards)
{
    _place += backwards ? -seconds : seconds;
    bool isHeard = !_isSettled || (backwards ? _place < _edge : _place > _edge);
    // Use an index: when a child moves, its listeners may clear this timeline.
    for (size_t i = 0; i < _active.size(); ++i) {
        if (_active[i]->isInside())
            isHeard |= _active[i]->move(seconds, backwards);
    }
    return isHeard;
}

Animation::Outcome Timeline::settleContent(Pass pass)
{
    const bool backwards = _isBackwards = pass.backwards;
    const State waiting = backwards ? State::Over : State::Waiting;
    measure();
    _isSettled = false;
    _active.clear();
    _edge = backwards ? -never : never;
    for (size_t n = 0; n < _order.size(); ++n) {
        const uint32_t i = _order[backwards ? _order.size() - 1 - n : n];
        Animation& child = *_children[i];
        if (child._state == waiting) {
            double edge = backwards ? _slots[i].end : _slots[i].start;
            double until = backwards ? _place - edge : edge - _place;
            // Children behind an endless one start when complete() has ended it.
            bool isBehindEndless = std::isinf(edge) && _active.empty() && std::isinf(_edge);
            if (until > pass.moment && !isBehindEndless) {
                _edge = backwards ? std::max(_edge, edge) : std::min(_edge, edge);
                continue;
            }
            child.enter(std::isinf(until) ? 0 : -until, pass);
        }
        if (child.isInside()) {
            if (child.settle(pass) == Outcome::Disturbed)
                return Outcome::Disturbed;
            if (child.isInside())
                _active.push_back(&child);
        }
    }
    _isSettled = true;
    if (!_active.empty() || std::isfinite(_edge))
        return Outcome::Playing;
    _edge = backwards ? 0 : cycleLength();
    double silence = backwards ? _place : _edge - _place;
    if (std::isfinite(silence) && silence > pass.moment)
        return Outcome::Playing;
    _isSettled = false;
    return Outcome::Over;
}

void Timeline::resetContent(std::vector<Trace>& done)
{
    for (const auto& child : _children) {
        child->become(State::Waiting);
        child->_hasMoved = false;
        child->resetContent(done);
    }
    _place = 0;
    _active.clear();
    _isSettled = false;
}

bool Timeline::isNoticed() const
{
    return Animation::isNoticed() || _children.empty()
        || std::ranges::any_of(_children, [](const auto& child) { return child->isNoticed(); });
}

std::string Timeline::label() const
{
    return _children.empty() ? "a timeline" : "a timeline with " + _children[0]->label();
}
