#pragma once
#include <cstdint>
#include <utility>

class Animation;

// The onEnd call that a run owes to its listener. It is made exactly once, however the run ends. When a timeline owes it, all its
// children owe theirs too.
class OwedEnd {
public:
    explicit OwedEnd(Animation& run)
        : _run(run)
    {
    }

    bool isDue() const { return _state == Due; }
    void owe() { _state = Due; }
    void oweIfNew(); // not if the run has had its end already
    void oweWithin();
    void forget() { _state = New; } // drops it without a call
    bool settle() { return std::exchange(_state, Settled) == Due; } // marks it as done; true if it was due and must be told
    void tell(bool finished);
    void cut(); // tells all that is due, children first
    void cutWithin();

private:
    enum : uint8_t { New, Due, Settled } _state = New;
    Animation& _run;
};
