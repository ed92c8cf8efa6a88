#pragma once
#include "base/Value.h"
#include <deque>

namespace house::holdem {

// What has happened at a table, for clients who ask for all that is newer than what they know.
class Record {
public:
    int revision() const { return _revision; }
    double lastSaid() const { return _said.empty() ? 0 : _said.back()["time"].toNumber(); }

    // Stamps never fall: an action that overtook another would make the client drop the slower one.
    int add(const char* type, Value fields, double time, int round);
    void say(Value event, double time); // no two at the same time
    Value actionsSince(int revision) const; // without one the last alone
    Value saidSince(double time) const;

    double time() const { return _time; } // of the last action

private:
    std::deque<Value> _actions, _said;
    int _revision = 0;
    double _time = 0;
};

}
