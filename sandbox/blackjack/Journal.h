#pragma once
#include "base/Value.h"
#include <algorithm>
#include <deque>

namespace house {
class Guest;
}

namespace house::blackjack {

// The actions at a table, numbered by revision, which the clients play back. Times are epoch milliseconds.
class Journal {
public:
    explicit Journal(double now)
        : _now(now)
        , _stamp(now)
        , _shown(now)
    {
    }

    double now() const { return _now; }
    void moveTo(double now) { _now = now; }
    double shown() const { return std::max(_shown, _now); } // when the clients have finished showing all actions
    int round() const { return _round; }
    void beginRound() { ++_round; }

    static constexpr double atOnce = 0.02; // seconds that a client shows an action without animation
    void tell(const char* action, Value fields = Value::map(), double seconds = atOnce)
    {
        add(action, std::move(fields), seconds);
    }
    void tellOnly(const Guest& reader, const char* action, Value fields) { add(action, std::move(fields), atOnce, &reader); }
    void tellOthers(const Guest& besides, const char* action, Value fields)
    {
        add(action, std::move(fields), atOnce, nullptr, &besides);
    }

    // What this guest may read, and the revision of the last of it.
    Value since(int revision, const Guest&) const;
    int revision(const Guest&) const;

private:
    struct Entry {
        Value action;
        const Guest *only, *besides; // may be null
        bool isFor(const Guest& guest) const { return (!only || only == &guest) && besides != &guest; }
    };
    void add(const char* action, Value fields, double seconds, const Guest* only = nullptr, const Guest* besides = nullptr);

    std::deque<Entry> _entries; // the last 400
    int _revision = 1, _round = 1;
    double _now, _stamp, _shown;
};

}
