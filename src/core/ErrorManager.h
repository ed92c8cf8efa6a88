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
    std::string name, message, stackTrace = {}; // errors with the same trace are reported once
    Value details = {}; // additional fields of the report
    bool forceLog = false; // report it even if it was reported before or has no trace
    int consoleLines = 20; // how many older log lines the report contains
};

// Reports errors to the makers' server: each stack trace once in full, repetitions only as a counter.
class ErrorManager : public Object {
public:
    void catchErrors(); // from now on, every uncaught exception is reported here
    void reportError(std::exception_ptr, std::string_view where);
    void reportClientError(const ClientError&);
    // The newest line, then up to maxLines older ones.
    static std::string getConsoleTrace(const model::ConsoleModel&, int maxLines = 20);

    std::string reportURL; // while empty, errors are only logged
    std::string device; // description of the player's device
    service::IStatsController* stats = nullptr; // null until telemetry is installed
    bool isInteractive = false; // the player can already play
    // Fields "game_type" and "game_spec_id" with the game in which the player is. Null while the game starts.
    std::function<Value()> gameFields;
    std::function<void()> renewContext; // called when the GPU can't create buffers any more

private:
    void send(const ClientError&, const std::string& traceCode, int code);

    Inject<Kernel> _kernel;
    Inject<model::ConsoleModel> _console;
    Inject<net::HttpClient> _http;
    std::set<int32_t> _reported; // hashes of their stack traces
};

}
