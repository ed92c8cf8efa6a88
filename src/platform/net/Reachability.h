#pragma once
#include "net/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <string>

namespace net {

// Tells if the server can be reached. It checks at the start, whenever a transfer has found no connection, and every 5 s while
// the server is lost. A single failed check doesn't count, because each change of the result reloads the whole game. Only a
// server that is silent at the start counts as lost at once.
class Reachability : public Scoped {
public:
    void start(const std::string& address);
    void stop();

    bool isAvailable() const { return _isAvailable; }
    Signal<> reported; // the first result, and each change

private:
    void check();
    void checked(const HttpAnswer&);
    void report(bool isAvailable);

    Inject<HttpClient> _http;
    std::string _address;
    Call _next;
    bool _isChecking = false;
    int _failures = 0; // in a row
    bool _hasReported = false, _isAvailable = false;
};

}
