#pragma once
#include "time/Call.h"

class ClockPlace;

// Whatever moves with the frames.
class Animatable {
public:
    Animatable() = default;
    Animatable(const Animatable&) = delete;
    Animatable& operator=(const Animatable&) = delete;
    virtual ~Animatable() { leaveClocks(); }

    virtual void advanceTime(double seconds) = 0;
    void leaveClocks(); // happens by itself when it goes or is disposed of

private:
    friend class FrameClock;
    friend class ClockPlace;
    std::vector<ClockPlace*> _places;
};

// Advances all that was put on it, in that order, and makes timed calls. May stand on another clock. What is put on a clock
// while clocks advance waits for the next frame; what is taken off is not called again. Errors are reported, the others go on.
class FrameClock : public Animatable {
public:
    void advanceTime(double seconds) override;

    void add(Animatable&); // again changes nothing
    void remove(Animatable&);
    bool contains(const Animatable&) const;

    Call after(double seconds, Callback<>); // 0 or less: the next advance
    Call afterFrames(int frames, Callback<>); // n: the advance n + 1
    Call every(double seconds, Callback<>); // at most once an advance, the rest carries over; 0 or less: each advance

    void pause() { _isPaused = true; }
    void resume() { _isPaused = false; }
    bool isPaused() const { return _isPaused; }
    void clear(); // ends all calls and takes everything off

private:
    ClockPlace* placeOf(const Animatable&) const;
    Call start(double seconds, int frames, bool repeats, Callback<>);

    Turns _turns;
    bool _isPaused = false;
};
