#pragma once
#include "base/Bytes.h"
#include "base/Value.h"

namespace service {

// What a request carries: {{"specId", 7}, {"wager", 100}}, a map, or bytes.
class Fields {
public:
    Fields() = default;
    Fields(std::initializer_list<std::pair<std::string_view, Value>> fields)
        : value(Value::map(fields))
    {
    }
    Fields(Value map)
        : value(std::move(map))
    {
    }
    Fields(const Bytes& body)
        : value(body)
    {
    }
    Value value;
};

// In what one request differs from the others.
struct Terms {
    Fields query = {}; // behind the address
    int patience = 60000; // milliseconds until the first attempt is given up
    bool isRaw = false; // the answer is no envelope, and is handed over as bytes
    bool isQuiet = false; // polls: no lines in the log
    bool mayFail = false; // then it just ends
    bool isCarriedThrough = false; // another request does not cut it off: its answer counts as well
    bool mayBeReplaced = false; // its service makes up for it
};

}
