#pragma once
#include "base/Date.h"
#include <chrono>

// The source of all time in the game. Nothing else on the game's thread reads the system's clocks.
class Time {
public:
    virtual ~Time() = default;
    virtual double now() const = 0; // seconds since the start; never goes back
    virtual double epochMilliseconds() const = 0; // since 1970 in UTC; in the game, setting the clock doesn't change it
    virtual int zoneMinutes(Date) const = 0; // local time minus UTC at that moment
};

class SystemTime : public Time {
public:
    double now() const override;
    double epochMilliseconds() const override;
    int zoneMinutes(Date) const override;

private:
    const std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
};

// A time that only changes with step(), for tests and simulations.
class SteppedTime : public Time {
public:
    double now() const override { return _now; }
    double epochMilliseconds() const override { return startsAt.milliseconds + _now * 1000; }
    int zoneMinutes(Date) const override { return zone; }

    void step(double seconds) { _now += seconds; }

    Date startsAt{1.6e12}; // September 2020
    int zone = 0;

private:
    double _now = 0;
};
