#pragma once
#include "base/Value.h"
#include <deque>
#include <set>
#include <string>

namespace house {

// The last social events that clients can ask for: the chat lines of a table, or what friends do. Times in epoch milliseconds.
class Said {
public:
    void add(Value event, double now) // each gets a time of its own, because clients ask for all after a time
    {
        constexpr size_t kept = 30;
        event.set("time", std::max(now, last() + 1));
        _events.push_back(std::move(event));
        if (_events.size() > kept)
            _events.pop_front();
    }
    Value since(double time, const std::set<std::string>& ignored = {}) const // without what these players have said
    {
        Value events = Value::list();
        for (const Value& event : _events) {
            if (event["time"].toNumber() > time && !ignored.contains(event["sender"]["userId"].toText()))
                events.add(event);
        }
        return events;
    }
    double last() const { return _events.empty() ? 0 : _events.back()["time"].toNumber(); }
    const std::deque<Value>& events() const { return _events; }

private:
    std::deque<Value> _events;
};

}
