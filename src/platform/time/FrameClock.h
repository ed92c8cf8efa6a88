#pragma once
#include "time/Call.h"

class ClockPlace;

// Something that is advanced in each frame.
class Animatable {
public:
    Animatable() = default;
    Animatable(const Animatable&) = delete;
    Animatable& operator=(const Animatable&) = delete;
    virtual ~Animatable() { leaveClocks(); }

    virtual void advanceTime(double seconds) = 0;
    void leaveClocks(); // not needed at the end: what was deleted or disposed of isn't advanced any more

private:
    friend class FrameClock;
    friend class ClockPlace;
    std::vector<ClockPlace*> _places;
};

// Advances its items in the order in which they were added, and makes timed calls. A clock can be an item of another clock. Items
// and calls that are added while clocks advance wait for the next frame; removed ones aren't called again. Exceptions are
// reported and don't stop the others.
class FrameClock : public Animatable {
public:
    void advanceTime(double seconds) override;

    void add(Animatable&); // no effect if it is an item already
    void remove(Animatable&);
    bool contains(const Animatable&) const;

    Call after(double seconds, Callback<>); // 0 or less: the next advance
    Call afterFrames(int frames, Callback<>); // n: the advance n + 1
    Call every(double seconds, Callback<>); // at most once an advance, the rest carries over; 0 or less: each advance

    void pause() { _isPaused = true; }
    void resume() { _isPaused = false; }
    bool isPaused() const { return _isPaused; }
    void clear(); // ends all calls and removes all items

private:
    ClockPlace* placeOf(const Animatable&) const;
    Call start(double seconds, int frames, bool repeats, Callback<>);

    Turns _turns;
    bool _isPaused = false;
};
