#pragma once
#include "base/Bytes.h"
#include "base/Value.h"

namespace service {

// The content of a request: {{"specId", 7}, {"wager", 100}}, a map, or bytes.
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

// Options of a request.
struct Terms {
    Fields query = {}; // added to the address
    int patience = 60000; // milliseconds until the first attempt times out
    bool isRaw = false; // the answer has no envelope and is passed on as bytes
    bool isQuiet = false; // for polls and all else that the player doesn't know of: no lines in the log
    bool mayFail = false; // a failure ends the request without retries or messages
    bool isCarriedThrough = false; // its answer is handled even if the service has sent another request by then
    bool goesFirst = false; // before those that wait in the queue of its service
    bool mayBeReplaced = false; // dropping it isn't logged, and it isn't repeated after a newer one to the same path
};

}
