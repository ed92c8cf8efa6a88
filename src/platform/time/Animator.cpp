#include "time/Animator.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "time/Animation.h"

std::pair<double, size_t> Animator::Moment::order() const
{
    return {std::round(at / sameMoment), seat};
}

Animator::Animator() = default;

Animator::~Animator()
{
    while (!_seats.empty()) {
        Ref<Animation> last = std::move(_seats.back().animation);
        _seats.pop_back();
        if (last)
            last->_animator = nullptr;
    }
}

Animator& Animator::current()
{
    return KernelParts::current().animator;
}

void Animator::join(Animation& animation)
{
    animation._animator = this;
    animation._seat = _seats.size();
    _seats.push_back({&animation});
}

void Animator::leave(Animation& animation)
{
    animation._animator = nullptr;
    _hasGaps = true;
    Ref<Animation> left = std::move(_seats[animation._seat].animation);
}

void Animator::openFrame()
{
    _due = _seats.size();
    _isFrameOpen = true;
}

void Animator::advance(double seconds)
{
    if (!std::exchange(_isFrameOpen, false))
        _due = _seats.size();
    if (_seats.empty())
        return;
    _now = 0;
    ++frames;
    for (uint64_t course = Animation::courses + 1; course != Animation::courses;) {
        course = Animation::courses;
        for (size_t i = 0; i < _due; ++i)
            expect(i, seconds);
        while (!_moments.empty()) {
            std::pop_heap(_moments.begin(), _moments.end());
            Moment moment = _moments.back();
            _moments.pop_back();
            _now = std::max(_now, moment.at);
            play(moment.seat, moment.at, true);
            expect(moment.seat, seconds);
        }
    }
    _now = seconds;
    for (size_t i = 0; i < _due; ++i) {
        play(i, seconds, false);
        Seat& seat = _seats[i];
        seat.next = seat.isForThisFrame ? 0 : seat.next - seconds;
        seat.reached = 0;
        seat.moments = 0;
    }
    _due = 0;
    if (_hasGaps)
        compact();
}

// Calculates the next event of an animation, and queues it if it is within this frame.
void Animator::expect(size_t seat, double seconds)
{
    Seat& playing = _seats[seat];
    if (!playing.animation)
        return;
    Animation& animation = *playing.animation;
    if (playing.next > seconds + sameMoment && playing.timeScale == animation.timeScale && playing.reversed == animation.reversed)
        return;
    if (!isSet(animation._wait))
        animation._wait = isSet(animation.delay) ? animation.delay : 0;
    if (animation._wait < 0) // a negative delay: it began before this frame
        playing.reached += std::exchange(animation._wait, 0);
    playing.timeScale = animation.timeScale;
    playing.reversed = animation.reversed;
    playing.next = playing.reached;
    isForThisFrame = false;
    playing.next += animation.isInside() ? animation.untilMoment({}) : animation._wait;
    playing.isForThisFrame = isForThisFrame;
    if (playing.next > seconds + sameMoment / 2)
        return;
    _moments.push_back({std::min(playing.next, seconds), seat});
    std::push_heap(_moments.begin(), _moments.end());
}

void Animator::play(size_t seat, double until, bool isMoment)
{
    // Access the seat by index: callbacks may remove the animation and start others.
    Animation* animation = _seats[seat].animation.get();
    if (!animation)
        return;
    double seconds = std::max(0., until - _seats[seat].reached);
    _seats[seat].reached += seconds;
    if (!animation->isInside()) {
        animation->_wait -= seconds;
        if (animation->_wait > sameMoment)
            return;
        _seats[seat].reached += std::exchange(animation->_wait, 0);
        animation->enter(0, {});
    } else if (!animation->move(seconds, false) && !isMoment) {
        return;
    }
    Ref<Animation> kept = animation;
    _seats[seat].next = 0;
    if (++_seats[seat].moments > Animation::mostMoments) {
        log(Level::ERROR, animation->label() + " has too many turns in one frame; the rest is skipped.");
        return animation->walk(Animation::never, {.backwards = animation->reversed, .isLeaving = true, .isSkipping = true});
    }
    animation->settle({});
}

// Advances an animation to the present moment of the frame, before its course changes.
void Animator::catchUp(size_t seat)
{
    if (seat >= _due || _seats[seat].reached >= _now)
        return;
    double seconds = _now - std::exchange(_seats[seat].reached, _now);
    Animation& animation = *_seats[seat].animation;
    if (animation.isInside())
        animation.move(seconds, false);
    else
        animation._wait = std::max(0., animation._wait - seconds);
}

void Animator::compact()
{
    size_t kept = 0;
    for (Seat& seat : _seats) {
        if (!seat.animation)
            continue;
        seat.animation->_seat = kept;
        if (&seat != &_seats[kept])
            _seats[kept] = std::move(seat);
        ++kept;
    }
    _seats.resize(kept);
    _hasGaps = false;
}
