#pragma once
#include "../Said.h"
#include "base/Random.h"
#include <vector>

namespace house::blackjack {

// The actions at a table, numbered by revision, which the client plays back. Times are epoch milliseconds.
class Journal {
public:
    explicit Journal(double now)
        : _stamp(now)
        , _shown(now)
    {
    }

    void add(const char* action, Value fields, int round, double now, double seconds);
    Value since(int revision) const;
    int revision() const { return _revision; }
    double shown(double now) const { return std::max(_shown, now); } // when the client has finished showing all actions

private:
    std::deque<Value> _actions; // the last 400
    int _revision = 1;
    double _stamp, _shown;
};

// The chat at a blackjack table.
class Talk {
public:
    explicit Talk(Value lines) // by occasion
        : _lines(std::move(lines))
    {
    }

    void say(const Value& player, int seat, std::string_view line, double now);
    void speak(const Value& player, int seat, const char* occasion, double now, Random&);
    const Said& said() const { return _said; }

private:
    const Value _lines;
    Said _said;
};

}
