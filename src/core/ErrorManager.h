#pragma once
#include "base/Value.h"
#include "wiring/Inject.h"
#include <functional>
#include <set>

class Kernel;

namespace model {
class ConsoleModel;
}
namespace net {
class HttpClient;
}
namespace service {
class IStatsController;
}

namespace util {

struct ClientError {
    std::string name, message, stackTrace = {}; // the trace tells one error from another
    Value details = {}; // further fields of the report
    bool forceLog = false; // although it was reported before, or has no trace
    int consoleLines = 20; // of the log, beside the newest
};

// Tells the game's makers what went wrong: each place of failure once, repetitions only as a number.
class ErrorManager : public Object {
public:
    void catchErrors(); // from now on all that is thrown and not caught comes here
    void reportError(std::exception_ptr, std::string_view where);
    void reportClientError(const ClientError&);
    static std::string getConsoleTrace(const model::ConsoleModel&, int maxLines = 20); // the newest line first

    std::string reportURL; // while there is none, errors are only printed
    std::string device; // what the player plays on
    service::IStatsController* stats = nullptr; // once telemetry runs
    bool isInteractive = false; // the game can be played
    // Where the player is, once there is one: "game_type" and "game_spec_id".
    std::function<Value()> gameFields;
    std::function<void()> renewContext; // a GPU that cannot make its buffers any more needs a new one

private:
    void send(const ClientError&, const std::string& traceCode, int code);

    Inject<Kernel> _kernel;
    Inject<model::ConsoleModel> _console;
    Inject<net::HttpClient> _http;
    std::set<int32_t> _reported; // by the hashes of their traces
};

}
