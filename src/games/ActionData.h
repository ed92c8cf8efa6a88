#pragma once
#include "base/Date.h"
#include "base/Object.h"
#include <string>

namespace util {
class ProseHelper;
}

namespace dataModel::action {

// One event at a table, as the server reports it.
struct ActionData : Record {
    Date timestamp; // server time
    int32_t revision = 0; // revision of the game after this action
    int32_t round = 0;
    mutable int32_t requestNumber = 0; // number of the request whose answer contained the action; set by ActionModel

    virtual std::string action() const; // the name of its command
    virtual std::string params() const { return {}; } // for logs
    virtual std::string text() const;
    // What the history of a game says about it; empty: nothing.
    virtual std::string toProse(const util::ProseHelper&) const { return {}; }

    // Actions are played in the order of their timestamps, then of their revisions.
    double priority() const { return timestamp.isSet() ? timestamp.milliseconds : 0; }
    void setPriority(double milliseconds) { timestamp = {milliseconds}; }
    auto order() const { return std::pair(priority(), revision); }

    static void describe(Describe<ActionData>&);
};

}
