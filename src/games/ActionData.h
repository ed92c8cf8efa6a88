#pragma once
#include "base/Date.h"
#include "base/Object.h"
#include <string>

namespace dataModel::action {

// One thing that happened at a table, as the server tells it.
struct ActionData : Record {
    Date timestamp; // of the server
    int32_t revision = 0; // of the game
    int32_t round = 0;
    mutable int32_t requestNumber = 0; // of the answer that brought it; the queue notes it here

    virtual std::string action() const; // the name of its command
    virtual std::string params() const { return {}; } // for logs
    std::string text() const;

    // The earliest is played first, of one moment the one with the lowest revision.
    double priority() const { return timestamp.isSet() ? timestamp.milliseconds : 0; }
    auto order() const { return std::pair(priority(), revision); }

    static void describe(Describe<ActionData>&);
};

}
