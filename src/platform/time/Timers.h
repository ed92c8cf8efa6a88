#pragma once
#include "time/Call.h"
#include "time/Time.h"

class Timer;

// Calls by the wall clock, in milliseconds. They keep their due times while the game rests and run after its return.
class Timers {
public:
    explicit Timers(const Time&);
    ~Timers();

    Call after(int milliseconds, Callback<>);
    Call every(int milliseconds, Callback<>); // at most once a frame, the rest carries over
    void runDue(); // earliest first, then in order of making; a timer made meanwhile waits for the next frame

private:
    Call start(int milliseconds, bool repeats, Callback<>);

    const Time& _time;
    Turns _turns;
    std::vector<Shared<Timer>> _due;
    uint64_t _made = 0;
};
