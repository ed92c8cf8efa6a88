#pragma once
#include "base/Value.h"
#include <deque>

namespace house::holdem {

// The actions at a table. Clients ask for all that are newer than the revision they know.
class Record {
public:
    int revision() const { return _revision; }

    // Timestamps never decrease: the client would drop an action that is older than the last one.
    int add(const char* type, Value fields, double time, int round);
    Value actionsSince(int revision) const; // without a revision only the last one

    double time() const { return _time; } // of the last action

private:
    std::deque<Value> _actions;
    int _revision = 0;
    double _time = 0;
};

}
