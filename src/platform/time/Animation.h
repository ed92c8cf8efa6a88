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

// Whatever runs for a while: a tween, or a timeline of others. It runs from its creation, unless it is made paused or put
// into a timeline before its first frame. Every run ends, once, whatever the frame rate: a long frame does what many short
// ones would. The animator holds what runs; a paused, killed or finished animation lives while somebody holds it. A child
// belongs to its timeline and obeys its time.
class Animation : public Object {
public:
    enum Events { Silent, Fire };

    double delay = 0; // before the run, in the seconds of whoever plays it; -1 starts one second in
    double timeScale = 1; // above 0
    int repeat = 0; // further cycles; -1 for ever
    double repeatDelay = 0;
    bool yoyo = false; // every second cycle runs backwards
    bool reversed = false; // from the end to the beginning; may turn a run in its middle

    Callback<Animation&> onStart; // once a run, before start values are read
    Callback<Animation&> onUpdate; // after every move
    Callback<Animation&> onComplete, onReverseComplete; // after the last cycle; when a backwards move reaches the beginning
    // Exactly once a run, whichever way it ends: true right after one of the two above, false when it was cut short. What must
    // go on after an animation hangs on this one. A child has one run in every cycle of its timeline.
    Callback<Animation&, bool> onEnd;

    void play(); // on from where it stands; nothing on a running or finished one
    void pause();
    void restart(bool withDelay = false); // children back to their recorded start values, then from the beginning
    void seek(double seconds, Events = Silent); // within the run, delay not counted
    void complete(Events = Silent); // to the end and off the clock; an endless one ends with its present cycle
    void kill(); // off the clock where it stands; it may be restarted
    virtual void invalidate(); // forget recorded values

    virtual double duration() const = 0; // one cycle
    double totalDuration() const; // infinity when endless
    double time() const; // of the run, delay not counted
    double progress() const; // time / totalDuration; in an endless run, of the present cycle
    bool isRunning() const;
    virtual Ref<Animation> clone(Object* newTarget = nullptr) const = 0; // fresh, nothing recorded
    static void describe(Describe<Animation>&);

protected:
    friend class AnimationSet;
    friend class Animator;
    friend class OwedEnd;
    friend class Timeline;
    static constexpr double never = std::numeric_limits<double>::infinity();
    static constexpr int mostMoments = 10000; // on one way; what comes then is skipped

    // Where a run stands. What may follow on what is a table in become().
    enum class State : uint8_t {
        Waiting, // for its turn: it has a delay, or a place in a timeline
        Starting, // and nobody has heard of it
        Entering, // a cycle
        Playing, // it
        Resting, // after it, before the next one
        Over,
    };
    // How time passes through a tree of animations.
    struct Pass {
        enum Telling : uint8_t { Nobody, OfEndsOnly, Everybody };
        double moment = sameMoment; // what counts as one moment in the seconds of whoever gets this
        bool backwards = false;
        Telling telling = Everybody;
        bool isLeaving = false; // on the way to the very end: endless ones end with their present cycle
        bool isSkipping = false; // too many moments: straight to the last cycles
        bool isSeeking = false; // the run stays open at its ends
        bool isRetracing = false; // the player's time runs back over what was played
    };
    // Disturbed: a callback changed the course of some animation, so whoever plays looks anew.
    enum class Outcome : uint8_t { Playing, Over, Disturbed };
    // What a tween has done to a property.
    struct Trace {
        uint64_t order; // of its start
        Tween* tween;
        size_t channel;
    };

    // What one cycle plays. Places count from its beginning, whichever way time runs.
    virtual void enterContent(double into, Pass) = 0; // from its beginning; from its end when time runs backwards
    virtual double untilContentMoment(Pass) const = 0; // seconds until something happens
    virtual bool moveContent(double seconds, bool backwards) = 0; // true: something happens or somebody wants to hear of it
    virtual Outcome settleContent(Pass) = 0; // what happens at this moment
    virtual void resetContent(std::vector<Trace>& done) = 0; // as if it had never played, but for what it adds to the list
    virtual std::span<const Ref<Animation>> parts() const { return {}; } // the animations it is made of
    virtual bool isNoticed() const; // by anybody, if it went on
    virtual std::string label() const = 0; // for the log

    Animation() = default;
    void disposing() override;
    void take(TweenSettings&);
    void copySettingsTo(Animation&) const;
    void rewind(bool alsoLost); // properties as before the first start; also those that others have taken over
    Animation& root();
    double cycleLength() const { return _length; }
    void setCycleLength(double seconds) { _length = seconds; }
    double place() const { return std::clamp(isMirrored() ? _length - _at : _at, 0., _length); } // within the content
    uint32_t run() const { return _run; } // another one once its course was changed
    static uint64_t course() { return courses; } // another one once that of any animation was changed
    void disturb(); // its course changes

private:
    void become(State);
    bool isInside() const { return _state != State::Waiting && _state != State::Over; }
    bool isEndless() const { return repeat < 0; }
    bool isFluttering() const; // endless, with a cycle too short to be seen
    bool isMirrored() const { return yoyo && _cycle % 2 != 0; }
    bool hasWay() const; // before it, in its present direction
    double speed() const { return timeScale > 0 && timeScale < never ? timeScale : timeScale <= 0 ? 0 : 1; }

    // In the time of whoever plays it.
    void enter(double into, Pass players);
    double untilMoment(Pass players) const;
    bool move(double seconds, bool backwards) { return moveOwn(seconds * speed(), backwards != reversed); }
    Outcome settle(Pass players) { return settleOwn(ownPass(players)); }

    // In its own time.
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

    // On the clock and off it.
    void join();
    void leave();
    void catchUp();
    void interrupt();
    void beginAnew();

    static inline uint64_t courses = 0;

    Timeline* _parent = nullptr;
    AnimationSet* _set = nullptr;
    Animator* _animator = nullptr; // while it runs
    size_t _seat = 0; // there
    uint32_t _run = 0;
    State _state = State::Waiting;
    bool _isPlaying = false; // or would, if its set were not paused
    bool _hasMoved = false; // and onUpdate has not heard of it
    bool _cameFromEnd = false; // so an endless run has no beginning to go back to
    OwedEnd _end{*this};
    double _wait = unset; // until the run begins; unset: its delay
    int64_t _cycle = 0;
    double _at = 0; // since the beginning of the cycle, the rest after it included
    double _length = 0; // of the present cycle
    uint64_t _turnedIn = 0; // frame
};
