#pragma once
#include "net/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <string>

namespace net {

// Whether the server can be reached. It looks at the start, whenever a transfer found no connection, and every 5 s while the
// server is lost. One failed look is no loss: each change of the verdict reloads the whole game.
class Reachability : public Scoped {
public:
    void start(const std::string& address);
    void stop();

    bool isAvailable() const { return _isAvailable; }
    Signal<> reported; // the first verdict, and each change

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
