#pragma once
#include "base/Callback.h"
#include "base/Numbers.h"
#include "base/Object.h"
#include "time/Moment.h"
#include "time/OwedEnd.h"
#include <algorithm>
#include <limits>
#include <span>
#include <string>
#include <vector>

class AnimationSet;
class Animator;
class Timeline;
class Tween;
struct TweenSettings;

// The base of tweens and timelines. An animation runs from its creation, unless it is created paused or added to a timeline
// before its first frame. Each run ends exactly once, at any frame rate: a long frame has the same effect as many short ones. The
// animator keeps running animations alive; a paused, killed or finished one lives only while a Ref holds it. A child belongs to
// its timeline and follows the timeline's time.
class Animation : public Object {
public:
    enum Events { Silent, Fire };

    double delay = 0; // seconds before the run, in the time of the timeline or animator; -1 starts one second into the run
    double timeScale = 1; // above 0
    int repeat = 0; // further cycles; -1 for ever
    double repeatDelay = 0;
    bool yoyo = false; // every second cycle runs backwards
    bool reversed = false; // runs from the end to the beginning; may be changed during a run

    Callback<Animation&> onStart; // once per run, before start values are read
    Callback<Animation&> onUpdate; // after each change of the time
    Callback<Animation&> onComplete, onReverseComplete; // after the last cycle; when a backwards run reaches the beginning
    // Called exactly once per run, however it ends: with true right after one of the two callbacks above, with false if the run
    // was cut short. Use it for all that must happen after an animation. A child has one run in each cycle of its timeline.
    Callback<Animation&, bool> onEnd;

    void play(); // continues from the present time; no effect while it runs, or at its end (the beginning if reversed)
    void pause();
    void restart(bool withDelay = false); // restores the recorded start values and plays from the beginning
    void seek(double seconds, Events = Silent); // a time of the run, without the delay
    void complete(Events = Silent); // jumps to the end and stops; an endless animation ends with its present cycle
    void kill(); // stops at the present time; it may be restarted
    virtual void invalidate(); // forgets the recorded start values

    virtual double duration() const = 0; // of one cycle
    double totalDuration() const; // infinite if endless
    double time() const; // of the run, without the delay
    double progress() const; // time / totalDuration; in an endless run, of the present cycle
    bool isRunning() const;
    virtual Ref<Animation> clone(Object* newTarget = nullptr) const = 0; // a copy without recorded values
    static void describe(Describe<Animation>&);

protected:
    friend class AnimationSet;
    friend class Animator;
    friend class OwedEnd;
    friend class Timeline;
    static constexpr double never = std::numeric_limits<double>::infinity();
    static constexpr int mostMoments = 10000; // most events in one frame or jump; later ones are skipped

    // The state of a run. become() has the table of allowed changes.
    enum class State : uint8_t {
        Waiting, // for its delay or its place in a timeline
        Starting, // onStart hasn't been called yet
        Entering, // about to begin a cycle
        Playing, // within a cycle
        Resting, // between two cycles
        Over,
    };
    // How a step in time is handed down a tree of animations.
    struct Pass {
        enum Telling : uint8_t { Nobody, OfEndsOnly, Everybody };
        double moment = sameMoment; // events closer than this are simultaneous; in seconds of the animation that gets the pass
        bool backwards = false;
        Telling telling = Everybody;
        bool isLeaving = false; // on the way to the very end: endless animations end with their present cycle
        bool isSkipping = false; // there were too many events: jump to the last cycles
        bool isSeeking = false; // the run isn't finished at its ends
        bool isRetracing = false; // the time of the timeline runs backwards over a part that was played
    };
    // Disturbed: a callback has changed the course of some animation, so the caller must look again for the next event.
    enum class Outcome : uint8_t { Playing, Over, Disturbed };
    // A property that a tween has changed.
    struct Trace {
        uint64_t order; // rank of the change among all changes
        Tween* tween;
        size_t channel;
    };

    // The content of a cycle, defined by subclasses. Positions are seconds from the beginning, also if time runs backwards.
    virtual void enterContent(double into, Pass) = 0; // `into` counts from the beginning, or from the end if time runs backwards
    virtual double untilContentMoment(Pass) const = 0; // seconds until the next event
    virtual bool moveContent(double seconds, bool backwards) = 0; // true: settleContent() must be called
    virtual Outcome settleContent(Pass) = 0; // handles the events of the present moment
    virtual void resetContent(std::vector<Trace>& done) = 0; // to the state before playing; collects the changed properties
    virtual std::span<const Ref<Animation>> parts() const { return {}; } // the children
    virtual bool isNoticed() const; // false if nobody would notice that it goes on
    virtual std::string label() const = 0; // for the log

    Animation() = default;
    void disposing() override;
    void take(TweenSettings&);
    void copySettingsTo(Animation&) const;
    // Restores the properties' values from before the first start; alsoLost: also of those that other tweens have taken over.
    void rewind(bool alsoLost);
    Animation& root();
    double cycleLength() const { return _length; }
    void setCycleLength(double seconds) { _length = seconds; }
    double place() const { return std::clamp(isMirrored() ? _length - _at : _at, 0., _length); } // the position in the content
    uint32_t run() const { return _run; } // changes with seek(), restart(), complete() and kill()
    static uint64_t course() { return courses; } // changes whenever the course of any animation is changed
    void disturb(); // reports that the course has changed

private:
    void become(State);
    bool isInside() const { return _state != State::Waiting && _state != State::Over; }
    bool isEndless() const { return repeat < 0; }
    bool isFluttering() const; // endless, with a cycle too short to be visible
    bool isMirrored() const { return yoyo && _cycle % 2 != 0; }
    bool hasWay() const; // there is time left in the present direction
    double speed() const { return timeScale > 0 && timeScale < never ? timeScale : timeScale <= 0 ? 0 : 1; }

    // In the time of the timeline or animator that plays it.
    void enter(double into, Pass players);
    double untilMoment(Pass players) const;
    bool move(double seconds, bool backwards) { return moveOwn(seconds * speed(), backwards != reversed); }
    Outcome settle(Pass players) { return settleOwn(ownPass(players)); }

    // In the animation's own time.
    Pass ownPass(Pass players) const;
    Pass contentPass(Pass own) const;
    double untilOwnMoment(Pass) const;
    bool moveOwn(double seconds, bool backwards)
    {
        _at += backwards ? -seconds : seconds;
        if (_state != State::Playing)
            return false;
        if (onUpdate && seconds > 0)
            _hasMoved = true;
        return moveContent(seconds, backwards != isMirrored()) || _hasMoved;
    }
    Outcome settleOwn(Pass);
    Outcome finish(Pass);
    void walk(double seconds, Pass);
    void jump(double seconds, Pass);
    void tell(const Callback<Animation&>&, Pass);

    // Joining and leaving the animator.
    void join();
    void leave();
    void catchUp();
    void interrupt();
    void beginAnew();

    static inline uint64_t courses = 0;

    Timeline* _parent = nullptr;
    AnimationSet* _set = nullptr;
    Animator* _animator = nullptr; // set while it runs
    size_t _seat = 0; // its index in the animator
    uint32_t _run = 0;
    State _state = State::Waiting;
    bool _isPlaying = false; // also true while its set is paused
    bool _hasMoved = false; // since the last call of onUpdate
    bool _cameFromEnd = false; // the run began at its end: an endless one never reaches its beginning
    OwedEnd _end{*this};
    double _wait = unset; // seconds until the run begins; unset: use `delay`
    int64_t _cycle = 0;
    double _at = 0; // seconds since the beginning of the cycle, counted on during repeatDelay
    double _length = 0; // of the present cycle
    uint64_t _turnedIn = 0; // the frame in which the present cycle began
};
