#pragma once
#include "../Said.h"

namespace house::holdem {

// What has happened at a table, for clients who ask for all that is newer than what they know.
class Record {
public:
    int revision() const { return _revision; }
    const Said& said() const { return _said; }

    // Stamps never fall: an action that overtook another would make the client drop the slower one.
    int add(const char* type, Value fields, double time, int round);
    void say(Value event, double time) { _said.add(std::move(event), time); }
    Value actionsSince(int revision) const; // without one the last alone

    double time() const { return _time; } // of the last action

private:
    std::deque<Value> _actions;
    Said _said;
    int _revision = 0;
    double _time = 0;
};

}
