#pragma once
#include "server/Request.h"
#include <deque>
#include <map>
#include <memory>

namespace service {

// The requests of one service: whose turn it is, and what becomes of those that are replaced.
//
// One request is the current one until its answer is handled. A new one waits for its turn, or takes the place of the current
// one. What the player has done must not get lost by that: a replaced request that fails is sent again after the others, unless
// - nobody would miss it, or the server wouldn't recognise it and might execute it twice: see repeatLater()
// - another session has begun, or the player has changed the same setting once more: see isOutdated()
class RequestQueue {
public:
    using Entry = std::shared_ptr<Request>;

    const Entry& current() const { return _current; }
    void makeCurrent(const Entry&);
    Entry endCurrent(); // returns it; null if there was none

    void add(const Entry&); // lets it wait for its turn
    void repeatLater(const Entry&); // if it was replaced, and may not get lost
    Entry next(const Session&); // takes out the one whose turn it is; null if none waits
    void clear() { _waiting.clear(); }

private:
    void replaced(const Entry&);
    bool isOutdated(const Request&, const Session&) const;

    Entry _current;
    std::deque<Entry> _waiting;
    std::map<std::string, const Request*> _newest; // by path, of those that may be replaced; only to compare with
};

}
