#pragma once
#include "net/Http.h"
#include "records/Response.h"
#include "server/Fields.h"
#include "time/Call.h"
#include <optional>

namespace service {

struct Session {
    std::string userId, contextId; // the player, and the server's id of this client
    bool operator==(const Session&) const = default;
};

// A request of a service, from post() until its answer is handled. It may be sent several times.
struct Request {
    using Answered = Callback<const Value&, const dataModel::Response&>;
    enum State {
        Waiting, // for its turn, or for its next attempt
        Loading,
        Answering // its answer or its failure is being handled
    };

    std::string method, path;
    Value fields;
    Answered answered;
    Terms terms;

    State state = Waiting;
    Session session = {}; // in which it was first sent
    std::optional<net::HttpRequest> http = {}; // empty until then
    net::HttpCall transfer = {};
    Call next = {}; // the timeout of this attempt, or the start of the next one
    double order = 0; // see AnswerOrder
    double startedAt = 0; // of the latest attempt
    int errorRetries = 0; // repeats after failures, in a row
    bool isAgain = false; // it was sent before
    bool isReplaced = false; // see RequestQueue

    // The server recognises such a request by its "rrid" when it comes again, and doesn't execute it twice.
    bool isExecutedOnce() const { return fields.has("rrid"); }
};

}
