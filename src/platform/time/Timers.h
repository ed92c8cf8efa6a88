#pragma once
#include "time/Call.h"
#include "time/Time.h"

class Timer;

// Timed calls in real time, in milliseconds. Calls that become due while the game is in the background run after its return.
class Timers {
public:
    explicit Timers(const Time&);
    ~Timers();

    Call after(int milliseconds, Callback<>);
    Call every(int milliseconds, Callback<>); // at most once a frame, the rest carries over
    void runDue(); // by due time, then in order of creation; timers that are created meanwhile wait for the next frame

private:
    Call start(int milliseconds, bool repeats, Callback<>);

    const Time& _time;
    Turns _turns;
    std::vector<Shared<Timer>> _due;
    uint64_t _made = 0;
};
