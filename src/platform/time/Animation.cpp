#include "time/Animation.h"
#include "base/Error.h"
#include "reflect/Describe.h"
#include "time/AnimationSet.h"
#include "time/Animator.h"
#include "time/Timeline.h"

namespace {

// True if an event `until` seconds ahead is reached. Uses half of the tolerance, so that settle() reaches it too.
bool isWithin(double until, double seconds)
{
    return until <= seconds + sameMoment / 2;
}

}

void Animation::describe(Describe<Animation>& c)
{
    c.field<&Animation::timeScale>();
}

void Animation::disposing()
{
    Ref<Animation> kept(this);
    if (_parent)
        _parent->remove(*this);
    if (_end.isDue() || _animator)
        kill();
    if (_set)
        _set->forget(*this);
}

void Animation::take(TweenSettings& settings)
{
    delay = settings.delay;
    repeat = settings.repeat;
    repeatDelay = settings.repeatDelay;
    yoyo = settings.yoyo;
    reversed = settings.reversed;
    onStart = std::move(settings.onStart);
    onUpdate = std::move(settings.onUpdate);
    onComplete = std::move(settings.onComplete);
    onReverseComplete = std::move(settings.onReverseComplete);
}

void Animation::copySettingsTo(Animation& copy) const
{
    copy.delay = delay;
    copy.timeScale = timeScale;
    copy.repeat = repeat;
    copy.repeatDelay = repeatDelay;
    copy.yoyo = yoyo;
    copy.reversed = reversed;
    copy.onStart = onStart;
    copy.onUpdate = onUpdate;
    copy.onComplete = onComplete;
    copy.onReverseComplete = onReverseComplete;
    copy.onEnd = onEnd;
    if (_isPlaying)
        copy.play();
}

// ---- Controls

void Animation::play()
{
    if (_parent || _isPlaying || isDisposed())
        return;
    if (_state == State::Over) {
        if (!hasWay())
            return;
        become(reversed ? State::Entering : State::Playing);
    }
    if (_state != State::Waiting)
        disturb();
    if (!_end.isDue()) {
        _end.owe();
        if (_state == State::Waiting)
            _end.oweWithin();
    }
    _isPlaying = true;
    join();
}

void Animation::pause()
{
    if (_parent || !_isPlaying)
        return;
    catchUp();
    _isPlaying = false;
    disturb();
    leave();
}

void Animation::restart(bool withDelay)
{
    if (_parent || isDisposed())
        return;
    Ref<Animation> kept(this);
    interrupt();
    uint32_t run = _run;
    _end.cut();
    if (run != _run || isDisposed())
        return; // a callback has started another run or disposed of this
    rewind(true);
    become(State::Waiting);
    _wait = withDelay ? unset : 0;
    _hasMoved = false;
    _isPlaying = false;
    play();
}

void Animation::seek(double seconds, Events events)
{
    if (_parent || std::isnan(seconds) || isDisposed())
        return;
    Ref<Animation> kept(this);
    catchUp();
    disturb();
    ++_run;
    _end.oweIfNew();
    Pass pass{.telling = events == Fire && _end.isDue() ? Pass::Everybody : Pass::OfEndsOnly, .isSeeking = true};
    if (_state == State::Waiting) {
        _wait = 0;
        enter(0, {.backwards = reversed});
    }
    if (_state == State::Over)
        become(State::Playing);
    seconds = std::clamp(seconds, 0., totalDuration());
    if (!std::isfinite(seconds))
        return;
    if (events == Fire && std::isfinite(time())) {
        pass.backwards = seconds < time();
        walk(std::abs(seconds - time()), pass);
    } else {
        jump(seconds, pass);
    }
}

void Animation::complete(Events events)
{
    if (isDisposed() || (_state == State::Over && !_isPlaying && !hasWay()))
        return;
    Ref<Animation> kept(this);
    if (!_parent)
        _end.oweIfNew();
    interrupt();
    if (_set)
        _set->forget(*this);
    bool players = _parent && _parent->isPlayingBackwards();
    if (_state == State::Waiting) {
        _wait = 0;
        enter(0, {.backwards = players});
    }
    bool isHeard = _end.isDue() && events == Fire;
    walk(never, {.backwards = players != reversed, .telling = isHeard ? Pass::Everybody : Pass::OfEndsOnly, .isLeaving = true});
}

void Animation::kill()
{
    Ref<Animation> kept(this);
    catchUp();
    interrupt();
    if (_set)
        _set->forget(*this);
    if (_parent)
        become(_parent->isPlayingBackwards() ? State::Waiting : State::Over);
    _end.cut();
}

// Restores the properties of the whole tree, the last change first, so that each gets back its first value.
void Animation::rewind(bool alsoLost)
{
    static std::vector<Trace> spare; // reused, because repeating timelines get here in each cycle
    std::vector<Trace> traces = std::exchange(spare, {});
    resetContent(traces);
    std::ranges::sort(traces, std::greater(), &Trace::order);
    for (const Trace& trace : traces)
        trace.tween->undo(trace.channel, alsoLost);
    traces.clear();
    spare = std::move(traces);
}

// Must be called when the course of this animation changes, so that the animator looks again for its next event.
void Animation::disturb()
{
    ++courses;
    Animation& top = root();
    if (top._animator)
        top._animator->lookAnew(top._seat);
}

// For a timeline that was emptied: sets the time to 0; a running timeline goes on from there.
void Animation::beginAnew()
{
    disturb();
    _cycle = 0;
    _at = _length = 0;
    _hasMoved = false;
    become(_isPlaying && isInside() ? State::Entering : State::Waiting);
}

void Animation::invalidate()
{
    for (const auto& part : parts())
        part->invalidate();
}

// Stops the present run before the course is changed.
void Animation::interrupt()
{
    disturb();
    ++_run;
    _isPlaying = false;
    leave();
    if (_parent)
        _parent->unsettle();
}

double Animation::totalDuration() const
{
    return isEndless() ? never : duration() * (repeat + 1.) + lengthOf(repeatDelay) * repeat;
}

double Animation::time() const
{
    if (_state == State::Waiting)
        return 0;
    double before = _cycle > 0 ? double(_cycle) * (_length + lengthOf(repeatDelay)) : 0;
    return std::clamp(before + _at, 0., totalDuration());
}

double Animation::progress() const
{
    double total = isEndless() ? duration() : totalDuration();
    if (total <= 0)
        return _state == State::Over ? 1 : 0;
    return std::min(1., (isEndless() ? std::clamp(_at, 0., total) : time()) / total);
}

bool Animation::isRunning() const
{
    return _parent ? isInside() && _parent->isRunning() : _animator != nullptr;
}

// ---- Passing of time

// Changes the state of the run. Throws if the table doesn't allow it.
void Animation::become(State next)
{
    // Rows: the present state, columns: the next one. A run may be reset or ended at any time.
    static constexpr bool allowed[6][6] = {
        // Waiting, Starting, Entering, Playing, Resting, Over
        {1, 1, 0, 0, 0, 1}, // Waiting
        {1, 0, 1, 0, 0, 1}, // Starting
        {1, 0, 1, 1, 0, 1}, // Entering
        {1, 0, 1, 0, 1, 1}, // Playing
        {1, 0, 1, 0, 0, 1}, // Resting
        {1, 1, 1, 1, 0, 1}, // Over: restarted, or continued from the present time
    };
    if (!allowed[int(_state)][int(next)])
        throw std::logic_error("the run of " + label() + " cannot take this step");
    _state = next;
}

Animation& Animation::root()
{
    Animation* top = this;
    while (top->_parent)
        top = top->_parent;
    return *top;
}

bool Animation::isFluttering() const
{
    return isEndless() && _length + lengthOf(repeatDelay) <= shortestCycle;
}

bool Animation::hasWay() const
{
    return reversed ? time() > sameMoment : time() + sameMoment < totalDuration();
}

Animation::Pass Animation::ownPass(Pass players) const
{
    Pass own = players;
    own.isRetracing = players.backwards;
    own.backwards = players.backwards != reversed;
    own.moment = players.moment * speed();
    return own;
}

Animation::Pass Animation::contentPass(Pass own) const
{
    Pass content = own;
    content.backwards = own.backwards != isMirrored();
    content.isSeeking = false;
    return content;
}

void Animation::enter(double into, Pass players)
{
    _cameFromEnd = players.backwards != reversed;
    _cycle = _cameFromEnd && !isEndless() ? repeat : 0;
    _length = 0;
    _at = (_cameFromEnd ? -into : into) * speed();
    become(State::Starting);
    _hasMoved = false;
}

double Animation::untilMoment(Pass players) const
{
    double until = untilOwnMoment(ownPass(players));
    return until > 0 ? until / speed() : 0;
}

double Animation::untilOwnMoment(Pass pass) const
{
    if (_state == State::Playing)
        return untilContentMoment(contentPass(pass));
    if (_state != State::Resting)
        return 0;
    if (isFluttering() && !pass.isLeaving && _turnedIn == Animator::frame()) {
        Animator::isForThisFrame = true;
        return never;
    }
    return std::max(0., pass.backwards ? _at - _length : _length + lengthOf(repeatDelay) - _at);
}

// Handles the events of the present moment. Each step is marked as done before its callback runs, so that after a disturbance the
// next call continues with the following step.
Animation::Outcome Animation::settleOwn(Pass pass)
{
    const uint64_t course = courses;
    auto isDisturbed = [&] { return course != courses; };

    if (_state == State::Starting) {
        become(State::Entering);
        tell(onStart, pass);
        if (isDisturbed())
            return Outcome::Disturbed;
    }
    if (_state == State::Resting) {
        if (untilOwnMoment(pass) > pass.moment)
            return Outcome::Playing;
        if (!pass.backwards) {
            _at = isFluttering() ? 0 : _at - _length - lengthOf(repeatDelay);
            ++_cycle;
        }
        _turnedIn = Animator::frame();
        become(State::Entering);
    }
    if (_state == State::Entering) {
        become(State::Playing);
        double into = pass.backwards ? _length - _at : _at;
        _length = duration();
        enterContent(into, contentPass(pass));
        if (pass.backwards)
            _at = _length - into;
        if (isDisturbed())
            return Outcome::Disturbed;
    }

    Outcome content = settleContent(contentPass(pass));
    if (content == Outcome::Disturbed)
        return content;
    if (std::exchange(_hasMoved, false)) {
        tell(onUpdate, pass);
        if (isDisturbed())
            return Outcome::Disturbed;
    }
    if (content == Outcome::Playing)
        return content;

    // The cycle is over. Carry the time beyond its end over only if that is less than a moment.
    double edge = pass.backwards ? 0 : _length;
    if (std::abs(_at - edge) > pass.moment)
        _at = edge;
    bool isLast = pass.backwards ? _cycle <= 0 && !(isEndless() && _cameFromEnd) : !isEndless() && _cycle >= repeat;
    if (isLast || (isEndless() && pass.isLeaving))
        return finish(pass);
    if (isEndless() && !root().isNoticed()) {
        root().kill();
        return Outcome::Disturbed;
    }
    if (pass.isSkipping && !isEndless())
        _cycle = pass.backwards ? 1 : repeat - 1;
    if (pass.backwards) {
        --_cycle;
        _at += _length + lengthOf(repeatDelay);
    }
    become(State::Resting);
    return Outcome::Playing;
}

Animation::Outcome Animation::finish(Pass pass)
{
    const uint64_t course = courses;
    if (pass.isSeeking) {
        if (pass.backwards)
            tell(onReverseComplete, pass);
        return course == courses ? Outcome::Over : Outcome::Disturbed;
    }
    become(_parent && pass.backwards != reversed ? State::Waiting : State::Over);
    if (!_parent) {
        _isPlaying = false;
        leave();
        if (_set)
            _set->forget(*this); // frees its id before the callbacks run
    }
    if (pass.telling != Pass::Nobody) {
        bool isDue = _end.settle();
        _end.cutWithin(); // ends children that were not reached because the run changed its direction
        tell(pass.backwards ? onReverseComplete : onComplete, pass);
        if (isDue)
            _end.tell(pass.telling == Pass::Everybody);
    }
    // A child before its start must not affect its targets.
    if (_state == State::Waiting && _parent && !_parent->isAtBeginning())
        rewind(false);
    return course == courses ? Outcome::Over : Outcome::Disturbed;
}

// Advances by the seconds at once, handling every event on the way.
void Animation::walk(double seconds, Pass pass)
{
    const uint32_t run = _run;
    for (int moments = 0; run == _run && isInside(); ++moments) {
        pass.isSkipping |= moments >= mostMoments;
        double until = untilOwnMoment(pass);
        bool isArriving = !isWithin(until, seconds);
        double step = std::min(until, seconds);
        if (!std::isfinite(step))
            return;
        bool isHeard = moveOwn(step, pass.backwards);
        seconds -= step;
        if (isArriving && !isHeard)
            return;
        Outcome outcome = settleOwn(pass);
        if (outcome == Outcome::Over || (isArriving && outcome == Outcome::Playing))
            return;
    }
}

// Goes to a time of the run without callbacks. All cycles look the same, so the cycles between are skipped.
void Animation::jump(double seconds, Pass pass)
{
    if (_state != State::Playing)
        _length = duration();
    const double period = _length + lengthOf(repeatDelay);
    int64_t cycle = 0;
    if (period > 0 && std::isfinite(period))
        cycle = std::min<int64_t>(clampToInt64(seconds / period), isEndless() ? INT64_MAX : repeat);
    double at = cycle ? seconds - double(cycle) * period : seconds;
    // _at is infinite behind an endless child: then begin the cycle again.
    if (cycle != _cycle || _state != State::Playing || !std::isfinite(_at)) {
        _cycle = cycle;
        _at = 0;
        become(State::Entering);
    }
    pass.backwards = at < _at;
    walk(std::abs(at - _at), pass);
}

// ---- Callbacks

void Animation::tell(const Callback<Animation&>& listener, Pass pass)
{
    if (pass.telling != Pass::Everybody || !listener)
        return;
    try {
        Callback<Animation&> kept = listener;
        kept(*this);
    } catch (...) {
        report(std::current_exception(), "a callback of an animation");
    }
}

bool Animation::isNoticed() const
{
    return onStart || onUpdate || onComplete || onReverseComplete || onEnd;
}

void Animation::join()
{
    if (_isPlaying && !_parent && !_animator && !(_set && _set->isHolding(*this)))
        Animator::current().join(*this);
}

// Animations advance one after another within a frame. This brings one up to the present moment before it is changed.
void Animation::catchUp()
{
    Animation& top = root();
    if (top._animator)
        top._animator->catchUp(top._seat);
}

void Animation::leave()
{
    if (_animator)
        _animator->leave(*this);
}
