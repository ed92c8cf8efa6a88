#pragma once
#include "base/Callback.h"
#include "time/Turns.h"

// The tolerance of timed calls in seconds, so that a call after one second comes with the sixtieth frame of 1/60 s.
inline constexpr double timeSlack = 1e-6;

// A pending call of a clock or timer, or an item of a clock.
class TimedTurn : public Turn {
public:
    TimedTurn()
        : Turn(Waiting::Timed)
    {
    }
    virtual void setPeriod(double) { }
    virtual void restart() { }

    // False for an empty function, and for one whose owner has ended, which is logged.
    static bool isWanted(const Callback<>& function);

protected:
    static void run(const Callback<>&); // reports exceptions
    // The time of all whole periods within `passed`. A long frame makes one call only, and the rest counts for the next one.
    static double wholePeriods(double passed, double period);
};

// Returned by later() and every(): tells if a call is pending, and cancels it. A Call that is assigned another one cancels its
// own, so that a member keeps at most one call running. Destroying a Call doesn't cancel.
class Call {
public:
    Call() = default;
    explicit Call(Shared<TimedTurn> turn)
        : _turn(std::move(turn))
    {
    }
    Call(const Call&) = default;
    Call(Call&&) = default;
    Call& operator=(Call next);

    bool isPending() const { return _turn && !_turn->isOver(); }
    void cancel();

    // For every(): setPeriod() counts the time that has passed since the last call, restart() begins anew.
    void setPeriod(double seconds);
    void restart();

private:
    Shared<TimedTurn> _turn;
};
