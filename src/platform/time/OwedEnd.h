#pragma once
#include <cstdint>
#include <utility>

class Animation;

// The end that a run owes to whoever waits for it by onEnd: told exactly once, whichever way the run ends. What a timeline
// owes, all within it owe too.
class OwedEnd {
public:
    explicit OwedEnd(Animation& run)
        : _run(run)
    {
    }

    bool isDue() const { return _state == Due; }
    void owe() { _state = Due; }
    void oweIfNew(); // a run that is over or was cut short has had its end
    void oweWithin();
    void forget() { _state = New; } // nobody is told
    bool settle() { return std::exchange(_state, Settled) == Due; } // whether it was due, and is to be told
    void tell(bool finished);
    void cut(); // tells what is due, from the inside out
    void cutWithin();

private:
    enum : uint8_t { New, Due, Settled } _state = New;
    Animation& _run;
};
