#pragma once
#include "base/Callback.h"
#include "time/Turns.h"

// A call is due when less than this is missing, so that sixty frames of 1/60 s are a second.
inline constexpr double timeSlack = 1e-6;

// What a clock or a timer keeps for a call it will make.
class TimedTurn : public Turn {
public:
    TimedTurn()
        : Turn(Waiting::Timed)
    {
    }
    virtual void setPeriod(double) { }
    virtual void restart() { }

    // An empty function is no call; an owner that has ended leaves its line in the log.
    static bool isWanted(const Callback<>& function);

protected:
    static void run(const Callback<>&); // what it throws is reported
    // The periods that the time spans: a long frame makes one call, and only the rest counts for the next.
    static double wholePeriods(double passed, double period);
};

// What later() and every() give, to ask and to cancel with. Dropping it ends nothing.
class Call {
public:
    Call() = default;
    explicit Call(Shared<TimedTurn> turn)
        : _turn(std::move(turn))
    {
    }

    bool isPending() const { return _turn && !_turn->isOver(); }
    void cancel();

    // For every(): a new period counts the time that has passed already, restart() forgets it.
    void setPeriod(double seconds);
    void restart();

private:
    Shared<TimedTurn> _turn;
};
